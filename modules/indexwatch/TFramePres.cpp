#include "modules/indexwatch/TFramePres.h"

#include "modules/indexwatch/PartiePages.h"
#include "modules/indexwatch/PartieResume.h"
#include "moduleshell/views/PanneauProgression.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesIndexation.h"

namespace {
constexpr int OngletPages = 2;

TFramePres::Ptr lire(SourceRequetes &base, const IdsRapport &ids, bool)
{
    return std::make_shared<TGestionPresence>(base, ids);
}

class VueIndexation : public VueModule
{
public:
    VueIndexation(EcranVues &ecran, const QString &onglet, const QString &titre, PartieVue *partie)
        : VueModule(ecran, onglet)
    {
        construireHaut(titre, ttg_viollet);
        ajouterPartie(partie);
    }
};
} // namespace

TFramePres::TFramePres(ServicesModule &services, QWidget *parent)
    : EcranDe(services, NomModuleInd(), lire, nullptr, parent)
{
    ajouterVue(
        new VueIndexation(*this, TextesIndexation::resume(), TextesIndexation::resume(), new PartieResume(*this)));
    ajouterVue(new VueIndexation(*this, TextesIndexation::ongletPages(), TextesIndexation::titrePages(),
                                 new PagesPresentes(*this)));
    ajouterVue(new VueIndexation(*this, TextesIndexation::ongletAbsentes(), TextesIndexation::titreAbsentes(),
                                 new PagesAbsentes(*this)));
    setPanneauProgression(new PanneauProgression(BarreProgression::Indexation));
}

void TFramePres::voirPages(int moteur)
{
    emit moteurChoisi(moteur);
    services.SelectionnerOnglet(OngletPages);
}
