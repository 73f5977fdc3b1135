/*
 * Fills two tables from generated data: a flat one of 25,000 rows and a small one with group
 * headings. Both describe their columns by functions that take a row number and return a cell, so
 * the table asks for content by index. The first reads from a list drawn once by tirerRapport, the
 * second computes each cell from the row number alone. A click on a row is reported through noter.
 */
#include "Galerie.h"

#include "displaykit/tables/TableauResultats.h"

#include <QVBoxLayout>

// A table as large as a big report, and one whose rows stand in groups.

namespace {

// Members are filled by position in tirerRapport, so a change of their order must be made there
// too.
struct LigneRapport
{
    int position, avant, variation;
    QString site, moteur, motCle;
    int recherches, trafic;
    QString page, titre;
};

// 500 keywords on 10 engines for 5 sites.
QList<LigneRapport> tirerRapport()
{
    static const QStringList mots{"chaussure", "sac",  "montre",  "voyage", "hôtel",
                                  "train",     "velo", "cuisine", "jardin", "lampe"};
    static const QStringList precisions{"pas cher", "rouge",    "femme",     "homme", "paris",
                                        "lyon",     "occasion", "livraison", "promo", "avis"};
    // A fixed seed gives the same rows at each run, which keeps pictures of the page comparable.
    quint32 hasard = 1;
    const auto tirer = [&hasard](int limite) {
        // Unsigned arithmetic wraps around at 32 bits by definition. Dropping the low 8 bits skips
        // the least random part of such a generator and leaves 24 bits, so the int is never
        // negative and the result lies between 0 and limite - 1.
        hasard = hasard * 1664525 + 1013904223;
        return int(hasard >> 8) % limite;
    };
    QList<LigneRapport> lignes;
    for (int mot = 0; mot < 500; ++mot) {
        // The two words give 100 pairs, and from 100 on a number keeps the keywords distinct. For
        // 237 that is mots[7], precisions[3] and 2: "cuisine homme 2".
        const QString motCle = mots[mot % 10] + u' ' + precisions[mot / 10 % 10] +
                               (mot < 100 ? QString() : u' ' + QString::number(mot / 100));
        for (int moteur = 0; moteur < 10; ++moteur) {
            for (int site = 0; site < 5; ++site) {
                // About one draw in five gives 10000 in place of a rank from 1 to 100.
                const int position = tirer(5) == 0 ? 10000 : tirer(100) + 1;
                const int avant = tirer(5) == 0 ? 10000 : tirer(100) + 1;
                // A move from 12 to 5 gives 7, so a gain is positive. When only one side is 10000
                // the result is 10001 for an entry and -10001 for a loss, beyond any real
                // difference, and 0 when both are.
                const int variation = position == 10000 ? (avant == 10000 ? 0 : -10001)
                                      : avant == 10000  ? 10001
                                                        : avant - position;
                // Braces evaluate their elements from left to right, so the draws happen in a set
                // order and the data stay reproducible.
                lignes.append({position, avant, variation, QStringLiteral("www.site%1.fr").arg(site + 1),
                               QStringLiteral("Moteur %1").arg(moteur + 1), motCle, tirer(90000), tirer(4000),
                               QStringLiteral("/page%1.html").arg(tirer(300)),
                               QStringLiteral("Titre %1").arg(tirer(300))});
            }
        }
    }
    return lignes;
}

const PageGalerie pageGrand("Tableaux - 25 000 lignes", [] {
    auto *page = new QWidget;
    page->setMinimumSize(900, 500);
    auto *tableau = new TableauResultats(nullptr, TableauPremiereFixe, true, page);
    (new QVBoxLayout(page))->addWidget(tableau->grille);

    const QList<LigneRapport> lignes = tirerRapport();
    // Makes a cell function for one number field, chosen by a pointer to member. Each function
    // holds its own QList, but these share one block of data, so the 25,000 rows are not
    // duplicated per column.
    const auto nombre = [lignes](int LigneRapport::*champ, int genre) {
        return [=](int i) { return CustomCellDraw(QString::number(lignes[i].*champ), genre); };
    };
    const auto texte = [lignes](QString LigneRapport::*champ, int genre, const QString &codes = {}) {
        return [=](int i) { return CustomCellDraw(lignes[i].*champ, genre, codes); };
    };
    tableau->remplir({{"Position", nombre(&LigneRapport::position, CellulePosition)},
                      {"Précédente", nombre(&LigneRapport::avant, CelluleRang)},
                      {"Variation", nombre(&LigneRapport::variation, CelluleVariation)},
                      {"Site", texte(&LigneRapport::site, CelluleTexte, "G")},
                      {"Moteur", texte(&LigneRapport::moteur, CelluleTexte, "G")},
                      {.titre = "Mot Clé",
                       .cellule = texte(&LigneRapport::motCle, CelluleTexte, "G"),
                       .largeur = ColonneTableau::Reste,
                       .recherche = RechercheTableau::ApresTitre},
                      {.titre = "Meilleure",
                       .cellule =
                           [lignes](int i) {
                               // The smaller rank is the better one, and 10000 wins only when both
                               // are 10000.
                               return CustomCellDraw(QString::number(std::min(lignes[i].position, lignes[i].avant)),
                                                     CellulePosition);
                           },
                       .aide = "Meilleure position obtenue au cours des 12 derniers mois."},
                      {"Recherches", nombre(&LigneRapport::recherches, CelluleNombre)},
                      {"Trafic", nombre(&LigneRapport::trafic, CelluleNombre)},
                      {"Page", texte(&LigneRapport::page, CelluleTexteCourt)},
                      {"Titre", texte(&LigneRapport::titre, CelluleTexteCourt)}},
                     lignes.size(), {.clic = [lignes](int i) {
                         noter(QStringLiteral("clic sur la ligne %1 : %2, %3, %4")
                                   .arg(i)
                                   .arg(lignes[i].motCle, lignes[i].moteur, lignes[i].site));
                     }});
    return page;
});

const PageGalerie pageGroupes("Tableaux - groupes", [] {
    auto *page = new QWidget;
    page->setMinimumSize(700, 400);
    auto *tableau = new TableauResultats(nullptr, TableauPremiereFixe, false, page);
    (new QVBoxLayout(page))->addWidget(tableau->grille);

    // 8 * 15 = 120 rows. Row i is a heading when i % 15 is 0, which nom and estTitre must both
    // follow: row 30 is "Moteur 3" and row 31 its "mot clé 1".
    constexpr int groupes = 8, parGroupe = 15; // with its heading
    const auto nom = [](int i) -> Cellule {
        return i % parGroupe == 0 ? QStringLiteral("Moteur %1").arg(i / parGroupe + 1)
                                  : QStringLiteral("mot clé %1").arg(i % parGroupe);
    };
    QList<ColonneTableau> colonnes{{.titre = "Mot clé", .cellule = nom, .largeur = ColonneTableau::Reste}};
    for (int site = 1; site <= 4; ++site)
        colonnes.append({QStringLiteral("site%1.fr").arg(site), [site](int i) {
                             // Evaluated from left to right, so the remainder applies to the whole
                             // product and the rank lies between 1 and 97. Row 31 for site 2 gives
                             // 1 * 2 * 3 % 97 + 1 = 7, with a change of 33 % 7 - 3 = 2.
                             const int rang = i % parGroupe * site * (i / parGroupe + 1) % 97 + 1;
                             return CustomCellDrawEvolution(QString::number(rang), QString::number((i + 2) % 7 - 3),
                                                            EvolutionPosition, 20);
                         }});
    tableau->remplir(
        colonnes, groupes * parGroupe,
        {.clic = [nom](int i) { noter(QStringLiteral("clic sur la ligne %1 : %2").arg(i).arg(nom(i).texte)); },
         .estTitre = [](int i) { return i % parGroupe == 0; },
         .titresEntiers = true});
    return page;
});

} // namespace
