#include "collection/engines/AnalyseurPage.h"
#include "collection/engines/MiseAJourMoteurs.h"

#include <zlib.h>

// Reads a saved page as the answer to the first engine of a family, with the descriptions that ship with the suite.

static const char USAGE[] =
    "lire-resultats FAMILLE FICHIER [MOT-CLE]\n"
    "Prints position<TAB>address for each result, or one line: vide, captcha or erreur.\n"
    "The file may be compressed with gzip. With a keyword, the standard error also gets titles,\n"
    "count, next page, and whether the results answer that keyword.\n";

static std::optional<QByteArray> lireFichier(const char *chemin)
{
    const gzFile fichier = gzopen(chemin, "rb");
    if (!fichier)
        return {};
    QByteArray contenu;
    char morceau[65536];
    int lus = 0;
    while ((lus = gzread(fichier, morceau, sizeof morceau)) > 0)
        contenu.append(morceau, lus);
    const bool entier = gzclose(fichier) == Z_OK && lus == 0;
    return entier ? std::optional(contenu) : std::nullopt;
}

static void detailler(const PageMoteur &page, const QString &motCle)
{
    for (const ResultatPage &resultat : page.resultats)
        fprintf(stderr, "titre\t%s\n", qUtf8Printable(resultat.titre));
    fprintf(stderr, "annonce\t%lld\nsuivante\t%s\nrepond\t%s\n", page.annonce,
            page.suivante ? qUtf8Printable(page.suivante->adresse) : "",
            repondA(page.resultats, motCle) ? "oui" : "non");
}

int main(int argc, char **argv)
{
    if (argc != 3 && argc != 4) {
        fputs(USAGE, stderr);
        return 2;
    }
    const auto moteurs = moteursLivres();
    const auto moteur = std::ranges::find_if(
        moteurs->moteurs(), [&](const MoteurDecrit &m) { return m.famille && m.famille->nom == argv[1]; });
    if (moteur == moteurs->moteurs().end()) {
        fprintf(stderr, "%s: no such family\n", argv[1]);
        return 2;
    }
    const std::optional<QByteArray> octets = lireFichier(argv[2]);
    if (!octets) {
        fprintf(stderr, "%s: can't be read\n", argv[2]);
        return 1;
    }
    const QString motCle = argc == 4 ? argv[3] : "essai";
    const PageMoteur page = analyserPage(*moteur->famille, *octets, {}, premierePage(*moteur, motCle).adresse);
    int position = 0;
    for (const ResultatPage &resultat : page.resultats)
        printf("%d\t%s\n", ++position, qUtf8Printable(resultat.url));
    if (page.nature != PageMoteur::Resultats)
        puts(page.nature == PageMoteur::Vide ? "vide" : page.nature == PageMoteur::Inconnue ? "erreur" : "captcha");
    if (argc == 4)
        detailler(page, motCle);
}
