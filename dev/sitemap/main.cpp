// Prints the sitemap of a site audit, with the choices that are stored for it.

#include "querystores/ouvrirBase.h"
#include "results/site/TGSMSiteMap.h"

#include <QCoreApplication>

#include <cstdio>

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    try {
        // value() gives an empty text beyond the end, and toInt turns that into 0, as it does with
        // text that is no number. So the ids can be read before the count is checked; the 3
        // includes the program's name.
        IdsRapport ids{arguments.value(1).toInt(), arguments.value(2).toInt()};
        if (arguments.size() != 3 || !ids.projet || !ids.profil)
            throw Erreur("Usage: sitemap PROJECT ANALYSIS");
        const auto base = ouvrirBase();
        const std::optional<int> rapport = rapportTermine(*base, ids);
        if (!rapport)
            throw Erreur("This audit has no finished report.");
        // The report's number must be in place before RapportSite gets the ids.
        ids.rapport = *rapport;
        const TGSMSiteMap sitemap(*base, RapportSite(*base, ids));
        std::fputs(sitemap.xml(sitemap.Selectionner(sitemap.choixEnregistre())).constData(), stdout);
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
