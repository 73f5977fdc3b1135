/*
 * Shows three bare grids side by side: one with check boxes, editors and sorting, one as a tree,
 * and one with markup. They are filled directly through creer, without a table manager. Rows can
 * be dragged from the first and dropped on the third, and the grids' signals are passed to noter.
 */
#include "Galerie.h"

#include "displaykit/tables/Grille.h"

#include "pictures/TFormG.h"

#include <QHBoxLayout>
#include <QPainter>

// Grids that no table manages: check boxes, editing, tree, pictures, markup, dragged rows.

namespace {

// The grid gets as many columns as there are widths and as many rows as there are lists, the first
// list being the headings. The size is set first, so the rows and columns exist when they are
// filled.
Grille *creer(QLayout *disposition, const QList<QStringList> &lignes, const QList<int> &largeurs)
{
    auto *grille = new Grille;
    grille->setMinimumSize(300, 260);
    disposition->addWidget(grille);
    grille->setTaille(int(largeurs.size()), int(lignes.size()));
    for (int l = 0; l < lignes.size(); ++l)
        grille->setLigne(l, lignes[l]);
    for (int c = 0; c < largeurs.size(); ++c)
        grille->setLargeurColonne(c, largeurs[c]);
    return grille;
}

const PageGalerie page("Grilles seules", [] {
    auto *page = new QWidget;
    auto *disposition = new QHBoxLayout(page);

    Grille *poids = creer(disposition,
                          {{"", "Mot clé", "Poids", "Pays"},
                           {"Y", "sac rouge", "50", "France"},
                           {"N", "montre", "20", "Espagne"},
                           {"N", "train", "80", "France"}},
                          {24, 120, 60, 90});
    // Starts at 1 because row 0 holds the headings. Column 0 contains Y or N for these rows.
    for (int l = 1; l < 4; ++l)
        poids->setCaseACocher(0, l);
    poids->setEditeur(2, {EditeurColonne::Nombre, 0, 100, {}});
    poids->setEditeur(3, {EditeurColonne::Liste, 0, 0, {"France", "Grande Bretagne", "Espagne"}});
    poids->setTriable(true);
    poids->setSelectionVisible(true);
    QObject::connect(poids, &Grille::caseCliquee, [](int, int ligne, bool cochee) {
        noter(QStringLiteral("case de la ligne %1 : %2").arg(ligne).arg(cochee ? "cochée" : "décochée"));
    });
    // The signal carries only the position, so the new text is read back from the grid.
    QObject::connect(poids, &Grille::editionTerminee, poids, [poids](int colonne, int ligne) {
        noter(QStringLiteral("ligne %1 modifiée : %2").arg(ligne).arg(poids->texte(colonne, ligne)));
    });

    Grille *arbre = creer(disposition,
                          {{"", "Site", "Pages"},
                           {"", "exemple.fr", "2"},
                           {"", "./contact", ""},
                           {"", "./plan", ""},
                           {"", "autre.fr", "1"},
                           {"", "./accueil", ""}},
                          {26, 160, 60});
    // Arguments are the row of the node and the number of rows under it: row 1 owns rows 2 and 3,
    // row 4 owns row 5. The node at row 4 must exist before it is folded.
    arbre->ajouterNoeud(1, 2);
    arbre->ajouterNoeud(4, 1);
    arbre->replierNoeud(4);
    arbre->setCellule([arbre](int colonne, int ligne) {
        // Only column 0 of a node row gets a picture. Other cells keep their text.
        if (colonne > 0 || !arbre->estNoeud(ligne))
            return CustomCellDraw(arbre->texte(colonne, ligne), 1);
        // Looked up at each call, so the sign follows the folding, and passed by value into the
        // drawing function, which runs later.
        const int image = arbre->noeudReplie(ligne) ? ii_icone_nodePlus : ii_icone_nodeMoins;
        return celluleDessinee(
            20, [image](QPainter &p, const QRect &zone) { FormG().dessinerImageCentree(image, p, zone); });
    });

    Grille *texte = creer(disposition,
                          {{"Module", "Descriptif"},
                           {"Korvel", "<b>V 4.1</b> : corrections<br /><b>V 4.2</b> : nouveaux rapports"},
                           {"Moteurs", "<font color=\"#0066cc\">12 moteurs</font> mis à jour"}},
                          {80, 200});
    texte->setBalises(true);
    // Fitted once markup is on, because the <br /> then makes two lines of one cell.
    texte->ajusterLignes();
    texte->setAccepteLignes([](Grille *) { return true; });
    // The other half of the drag: this grid gives rows, texte accepts them from any grid. The slot
    // only notes the drop and moves nothing.
    poids->setLignesGlissables(true);
    QObject::connect(texte, &Grille::lignesDeposees,
                     [](Grille *, int ligne) { noter(QStringLiteral("lignes déposées sur la ligne %1").arg(ligne)); });
    return page;
});

} // namespace
