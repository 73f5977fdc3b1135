#include "modules/ranktracker/performance/PerformancePages.h"

#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/performance/TpopUpPerformancePage2.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"

using VariableText::Aides;

PerformancePages::PerformancePages(TFrameTABPosit &ecran)
    : TableauPerformance(ecran, "PerformancePages",
                         {VariableText::Analytics::page(), TextesPositions::bandeauPages(), Aides::potentielPage(),
                          Aides::visitesPage(), Aides::tauxPage(), Aides::chiffreAffairesPage()})
{
    auditer = [&ecran](const LignePerformance &page) { ecran.services.DemanderAnalysePage(page.adresse); };
}

PartiePositions::Calcul PerformancePages::calcul()
{
    return [this, choix = choix()](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const auto performance = std::make_shared<TGAPPerformanceSite>(base, *rapport, choix);
        return [this, performance, remplir = affichage(*performance)] {
            perfSite = performance;
            remplir();
        };
    };
}

void PerformancePages::ouvrir(const LignePerformance &ligne)
{
    demander([this, page = ligne.nom, performance = perfSite](SourceRequetes &base, const Ptr &) -> Affichage {
        return [=, this, detail = performance->detailPage(base, page)] {
            if (!m_popup)
                m_popup = new TpopUpPerformancePage2(&ecran());
            if (montree())
                m_popup->afficher(ecran().hote(), page, detail, performance->compare());
        };
    });
}
