#include "modules/siteaudit/TframeAnalyse.h"

#include "modules/siteaudit/ProgressionAudit.h"
#include "modules/siteaudit/factors/VueFacteursBloquants.h"
#include "modules/siteaudit/keywords/VueContenu.h"
#include "modules/siteaudit/links/VueLiensInternes.h"
#include "modules/siteaudit/lists/popups.h"
#include "modules/siteaudit/sitemap/VueSitemap.h"
#include "modules/siteaudit/structure/VueStructureSite.h"
#include "platform/Erreur.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesSite.h"

namespace {
using Ptr = TframeAnalyse::Ptr;

Ptr lire(SourceRequetes &base, const IdsRapport &ids, bool)
{
    const Ptr rapport = std::make_shared<const RapportSite>(base, ids);
    if (!rapport->termine)
        throw Erreur(TextesSite::crawlRemplace());
    return rapport;
}

Ptr modifier(SourceRequetes &base, const Ptr &rapport, Changements changements)
{
    return changements & Changement::GroupesURL ? std::make_shared<const RapportSite>(base, rapport->ids) : rapport;
}
} // namespace

TframeAnalyse::TframeAnalyse(ServicesModule &services, QWidget *parent)
    : EcranDe(services, NomModuleSite(), lire, modifier, parent)
{
    ajouterVues<VueStructureSite, VueFacteursBloquants, VueLiensInternes, VueContenu, VueSitemap>(*this);
    setPanneauProgression(new ProgressionAudit(services));
}

void TframeAnalyse::changementsAppliques(Changements changements)
{
    if (changements & Changement::GroupesURL)
        signalerGroupesAuxPopups(*this);
}
