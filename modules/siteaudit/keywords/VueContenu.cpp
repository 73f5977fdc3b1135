#include "modules/siteaudit/keywords/VueContenu.h"

#include "modules/siteaudit/keywords/MotsDuSite.h"
#include "resources/texts/screens/TextesSite.h"

VueContenu::VueContenu(EcranDe<RapportSite> &ecran) : VueModule(ecran, TextesSite::Onglets::contenu())
{
    construireHaut(TextesSite::motsCles(), ttg_orange);
    ajouterPartie(new MotsDuSite(ecran));
}
