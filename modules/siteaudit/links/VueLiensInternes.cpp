#include "modules/siteaudit/links/VueLiensInternes.h"

#include "modules/siteaudit/links/PartieAncres.h"
#include "modules/siteaudit/links/PartieNofollow.h"
#include "modules/siteaudit/links/PartieSyntheseLiens.h"
#include "modules/siteaudit/links/TframeListeLienLR.h"
#include "resources/texts/screens/TextesListesSite.h"

using namespace TextesListesSite;

VueLiensInternes::VueLiensInternes(EcranDe<RapportSite> &ecran) : VueModule(ecran, Liens::onglet())
{
    construireHaut({Liens::synthese(), Liens::popularite(), Liens::ancres(), Liens::nofollow()});
    ajouterPartie(new PartieSyntheseLiens(ecran));
    ajouterPartie(new TframeListeLienLR(ecran));
    m_ancres = ajouterPartie(new PartieAncres(ecran));
    ajouterPartie(new PartieNofollow(ecran));
}

// Counting the anchors is the longest job of a load by far: it doesn't queue behind the others.
void VueLiensInternes::rapportCharge()
{
    m_ancres->completer();
}
