#include "modules/competitors/TframeLEAD.h"

#include "controls/TLabelHTML.h"
#include "displaykit/zones/TPanelHaut.h"
#include "modules/competitors/PartieLeaders.h"
#include "moduleshell/views/PanneauProgression.h"
#include "resources/texts/VariableTextLead.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QVBoxLayout>

namespace {
TframeLEAD::Ptr lire(SourceRequetes &base, const IdsRapport &ids, bool)
{
    return std::make_shared<RapportLeaders>(base, ids);
}

TframeLEAD::Ptr modifier(SourceRequetes &base, const TframeLEAD::Ptr &rapport, Changements changements)
{
    return changements & ~TousPoids ? lire(base, rapport->ids, true) : rapport;
}

class VueLeaders : public VueModule
{
public:
    explicit VueLeaders(EcranVues &ecran) : VueModule(ecran, VariableTextLead::TitresBlocs::leaders())
    {
        auto *bandeau = new BandeauLeaders;
        auto *haut = new QVBoxLayout(panelHaut()->panel());
        haut->setContentsMargins({});
        haut->addWidget(bandeau, 0, Qt::AlignTop);
        panelHaut()->panel()->findChild<TLabelHTML *>()->SetMarges({0, 6, 0, 0}); // the subtitle, clear of the tabs
        ajouterPartie(new PartieLeaders(ecran, bandeau));
    }
};
} // namespace

TframeLEAD::TframeLEAD(ServicesModule &services, QWidget *parent)
    : EcranDe(services, NomModuleConc(), lire, modifier, parent)
{
    ajouterVues<VueLeaders>(*this);
    setPanneauProgression(new PanneauProgression(BarreProgression::Concurrence));
}
