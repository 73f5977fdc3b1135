#include "modules/siteaudit/sitemap/VueSitemap.h"

#include "modules/siteaudit/sitemap/PartieSitemap.h"
#include "resources/texts/screens/TextesListesSite.h"

VueSitemap::VueSitemap(EcranDe<RapportSite> &ecran) : VueModule(ecran, TextesListesSite::Sitemap::onglet())
{
    construireHaut(TextesListesSite::Sitemap::titre(), ttg_vert);
    ajouterPartie(new PartieSitemap(ecran));
}
