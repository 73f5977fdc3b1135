#include "modules/ranktracker/performance/PerformanceMotsCles.h"

#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/performance/TpopUpPerformanceMC2.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

using VariableText::Aides;

PerformanceMotsCles::PerformanceMotsCles(TFrameTABPosit &ecran)
    : TableauPerformance(ecran, "PerformanceMotsCles",
                         {VariableText::Analytics::motCle(), TextesPositions::bandeauMotsCles(),
                          Aides::potentielMotCle(), Aides::visitesMotCle(), Aides::tauxMotCle(),
                          Aides::chiffreAffairesMotCle()})
{
}

PartiePositions::Calcul PerformanceMotsCles::calcul()
{
    return [this, choix = choix()](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const auto performance = std::make_shared<TGAPPerformanceMC>(base, *rapport, choix);
        return [this, performance, remplir = affichage(*performance)] {
            perfMC = performance;
            remplir();
        };
    };
}

void PerformanceMotsCles::ouvrir(const LignePerformance &ligne)
{
    demander([this, ligne, performance = perfMC](SourceRequetes &base, const Ptr &) -> Affichage {
        return [=, this, detail = performance->detailMotCle(base, ligne.idmc)] {
            if (!m_popup)
                m_popup = new TpopUpPerformanceMC2(&ecran());
            if (montree())
                m_popup->afficher(ecran().hote(), ligne.nom, detail, performance->compare());
        };
    });
}
