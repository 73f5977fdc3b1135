/*
 * Shows the kinds of cells, the kinds of evolution and link cells, and the table types on three
 * gallery pages. Lists of examples hold cells that are already built, and montrerExemples turns
 * such a list into a table with a number, a name and the sample cells. That number is the row plus
 * a starting value, so the order of the lists of kinds is part of their meaning. The page of table
 * types instead fills one table for each type with the same four rows.
 */
#include "Galerie.h"

#include "displaykit/tables/GenresCellule.h"
#include "displaykit/tables/GenresEvolution.h"
#include "displaykit/tables/TableauResultats.h"

#include <QGridLayout>
#include <QLabel>

// Every kind of cell and of table, each with its number.

namespace {

// A row of the list: what the screen passes for up to three cells.
struct Exemple
{
    const char *nom;
    // May hold fewer cells than the table has columns; the rest are filled with default cells.
    QList<Cellule> cellules;
};

// Builds one table row for each example, numbered from premier. titres sets the number of columns
// and needs at least two entries, for the number and the name.
Grille *montrerExemples(QWidget *page, const QList<Exemple> &exemples, int premier, const QStringList &titres)
{
    auto *tableau = new TableauResultats(nullptr, TableauSimple, false, page);
    // The cells are asked for after this function has returned, so the lambdas copy the examples
    // and premier instead of referring to the parameters.
    QList<ColonneTableau> colonnes{
        {titres[0], [=](int i) { return CustomCellDraw(QString::number(premier + i), CelluleTexte, "G"); }},
        {titres[1], [=](int i) { return exemples[i].nom; }}};
    // Column 2 shows cell 0, column 3 cell 1. value gives a default Cellule when an example has
    // fewer, where operator[] would go out of range.
    for (int c = 2; c < titres.size(); ++c)
        colonnes.append({titres[c], [=](int i) { return exemples[i].cellules.value(c - 2); }});
    tableau->remplir(colonnes, exemples.size());
    // The totals are read after remplir, once the rows and columns are there. The grid then takes
    // its full height, so its rows are shown without scrolling.
    tableau->grille->setFixedHeight(tableau->grille->hauteurTotale());
    tableau->grille->setMinimumWidth(tableau->grille->largeurTotale() + 2);
    return tableau->grille;
}

// The position in the list must equal the kind: the page numbers the rows by position, while each
// entry names its kind itself. "position" is fourth, so it is row 3 and uses kind 3. A new kind
// goes at the end, or the numbers after it become wrong.
QList<Exemple> genres()
{
    // Makes one cell for each text, with the same kind and codes. Entries whose cells need
    // different codes, such as "texte" or "score", call CustomCellDraw themselves.
    const auto cellules = [](int genre, const QStringList &textes, const QString &codes = {}) {
        QList<Cellule> liste;
        for (const QString &texte : textes)
            liste << CustomCellDraw(texte, genre, codes);
        return liste;
    };
    const QString url = QStringLiteral("http://www.exemple.fr/page");
    return {
        {"vide", cellules(0, {"x"})},
        {"texte",
         {CustomCellDraw("Texte", 1), CustomCellDraw("Gras bleu", 1, "GB"), CustomCellDraw("Souligné rouge", 1, "SR")}},
        {"texte raccourci", cellules(2, {"Un texte", "<b>tel quel</b>"})},
        {"position", cellules(3, {"1", "12", "10000"})},
        {"rang", cellules(4, {"1", "250", "10000"})},
        {"nombre", cellules(5, {"1234567", "42"})},
        {"variation", cellules(6, {"3", "-12", "10001"})},
        {"texte rouge", cellules(7, {"Erreur"})},
        {"projet", cellules(8, {"Mon projet"})},
        {"date passée", cellules(9, {"45000.5", "-"})},
        {"ajout d'une colonne", cellules(10, {""})},
        {"analyser cette page", cellules(11, {url})},
        {"supprimer", cellules(12, {""})},
        {"incident", cellules(13, {"Voir l'incident"})},
        {"tendance", cellules(14, {"2", "-3", "x"})},
        {"ligne avec actions", cellules(15, {"Une analyse"})},
        {"module", cellules(16, {"Performance", "Indexation", "Autre"})},
        {"date relative", cellules(17, {"45000.5", "60000"})},
        {"progression", cellules(18, {"40", "100"}, "PERF")},
        {"planifier", cellules(19, {""})},
        {"PageRank", cellules(20, {"7", "-1", "-2"})},
        {"couleur de série",
         {CustomCellDraw("Série 1", 21, "0"), CustomCellDraw("Série 5", 21, "4"), CustomCellDraw("De la ligne", 21)}},
        {"ajouter au groupe", cellules(22, {""})},
        {"retirer du groupe", cellules(23, {""})},
        {"pays", cellules(24, {"1", "4", "999"})},
        {"langue", cellules(25, {"1", "4", "x"})},
        {"séparateur seul", cellules(26, {""}, "60")},
        {"case à cocher", cellules(27, {"Y", "n"})},
        {"titre de groupe", cellules(28, {"Groupe"})},
        {"score", {CustomCellDraw("95", 29), CustomCellDraw("12", 29), CustomCellDraw("40", 29, "N")}},
        {"groupe de sites", cellules(30, {"Mon groupe"}, "B")},
        {"titre avec lien", cellules(31, {"Site"}, "Regrouper")},
        {"nœud", cellules(32, {""})},
        {"carré d'état", {CustomCellDraw("BS", 33, "BS"), CustomCellDraw("BS2", 33, "BS2")}},
        {"texte décalé", cellules(34, {"image.png"})},
        {"bon", cellules(35, {""})},
        {"mauvais", cellules(36, {""})},
        {"pourcentage", cellules(37, {"15", "80"}, "SITE")},
        {"redirection 301", cellules(38, {url})},
        {"redirection 302", cellules(39, {url})},
        {"part sans signe", cellules(40, {"30", "62.5"}, "IND")},
        {"voir", cellules(41, {""})},
        {"bouton radio", cellules(42, {"Y", "N"})},
        {"verrou", cellules(43, {"Modèle commun"})},
        {"PDF", cellules(44, {"Y", "N"})},
        {"HTML", cellules(45, {"Y", "N"})},
        {"favori", cellules(46, {"Y", "N"})},
        {"modifier", cellules(47, {""})},
        {"supprimer le modèle", cellules(48, {""})},
        {"dupliquer", cellules(49, {""})},
        {"mail", cellules(50, {""})},
        {"ligne avec logo", cellules(51, {"Analyse"})},
        {"redirection 303", cellules(52, {url})},
    };
}

// As in genres, the position is the kind: "texte gris" is 0 and the last entry is 9. The several
// cells of an entry vary the sign, the size or the codes within that one kind.
QList<Exemple> evolutions()
{
    // Texts go through fromUtf8 as they may hold accents; the codes default to an empty string,
    // for examples that need none.
    const auto evolution = [](const char *texte, const char *variation, int genre, const char *codes = "") {
        return CustomCellDrawEvolution(QString::fromUtf8(texte), QString::fromUtf8(variation), genre, 30, codes);
    };
    return {
        {"texte gris", {evolution("128", "(12 %)", 0, "BS")}},
        {"position", {evolution("4", "3", 1), evolution("12", "-10000", 1), evolution("1", "10000", 1)}},
        {"nombre réel", {evolution("12.5", "1.5", 2), evolution("8", "-2.25", 2), evolution("8", "0", 2)}},
        {"rang", {evolution("3", "03/12", 3), evolution("10000", "-", 3)}},
        {"signe",
         {evolution("40 %", "+2 %", 4, "+BS"), evolution("40 %", "2 %", 4, "=BS"), evolution("40", "12 %", 4)}},
        {"grand nombre", {evolution("12500", "+300", 5, "+"), evolution("980", "-12", 5, "-")}},
        {"médaille", {evolution("7", "+2", 6, "+")}},
        {"nouveau", {evolution("www.exemple.fr", "nouveau site liant", 7, "BS")}},
        {"disparu", {evolution("www.exemple.fr", "site ne liant plus", 8, "BS")}},
        {"nombre réel, baisse bonne", {evolution("12", "3", 9), evolution("12", "-3", 9)}},
    };
}

// These rows are not kinds: their number only counts the examples. No entry has more than two
// cells, which fits the four titles that the page gives.
QList<Exemple> liens()
{
    const QString nom = QStringLiteral("contact.html"), info = QStringLiteral("3 pages");
    return {
        {"image et deux textes", {CustomCellDrawURL(ii_localisable_logoPERF_P, 0, "Mon analyse", "Mon projet")}},
        {"deux images", {CustomCellDrawURL(ii_interface_tab_repHD, ii_icone_fichier, nom, info)}},
        {"redirections",
         {CustomCellDrawURL(ii_icone_repertoir, 0, nom, info, "301"), CustomCellDrawURL(0, 0, nom, {}, "302")}},
    };
}

const PageGalerie pageGenres("Tableaux - genres de cellules", [] {
    auto *page = new QWidget;
    auto *disposition = new QGridLayout(page);
    const QList<Exemple> tous = genres();
    const QStringList titres{"Genre", "Nom", "Exemple", "Deuxième", "Troisième"};
    // Cut in two so that the tables stand side by side: rows 0 to 26 on the left, 27 to 52 on the
    // right. The second call passes 27 both to mid and as the starting number; they must change
    // together, or the right table shows wrong kinds.
    disposition->addWidget(montrerExemples(page, tous.mid(0, 27), 0, titres), 0, 0, Qt::AlignTop);
    disposition->addWidget(montrerExemples(page, tous.mid(27), 27, titres), 0, 1, Qt::AlignTop);
    return page;
});

const PageGalerie pageEvolutions("Tableaux - évolutions et liens", [] {
    auto *page = new QWidget;
    auto *disposition = new QGridLayout(page);
    const QStringList titres{"Genre", "Nom", "Exemple", "Deuxième", "Troisième"};
    disposition->addWidget(montrerExemples(page, evolutions(), 0, titres), 0, 0, Qt::AlignTop);
    // Numbered from 1, since these are plain examples and not kinds counted from 0.
    disposition->addWidget(montrerExemples(page, liens(), 1, {"Lien", "Nom", "Exemple", "Deuxième"}), 1, 0,
                           Qt::AlignTop);
    // The empty third row takes the spare height, which keeps both tables at the top.
    disposition->setRowStretch(2, 1);
    return page;
});

const PageGalerie pageTypes("Tableaux - types", [] {
    auto *page = new QWidget;
    auto *disposition = new QGridLayout(page);
    // The number is cast straight to GenreTableau, so this range has to follow the values of that
    // enumeration.
    for (int type = 0; type <= 8; ++type) {
        auto *tableau = new TableauResultats(nullptr, GenreTableau(type), type != TableauProjets, page);
        tableau->grille->setFixedHeight(190);
        tableau->grille->setMinimumWidth(400);
        struct Ligne
        {
            const char *site;
            int position, variation, visites;
        };
        // Static because the cell lambdas read the rows long after this function has returned; it
        // also lets them use the array without capturing it.
        static constexpr Ligne lignes[] = {
            {"www.exemple.fr", 1, 2, 12500},
            {"<b>exemple</b>.com/rayon/une-adresse-plus-longue-que-sa-colonne", 14, -3, 830},
            {"autre.fr", 10000, -10001, 0},
            {"boutique.fr", 27, 0, 41}};
        // Makes the cell function of a numeric column from the field to read and the kind to draw:
        // with position and CellulePosition, row 1 gives "14". The field pointer and the kind are
        // copied into the returned lambda.
        const auto nombre = [](int Ligne::*champ, int genre) {
            return [=](int i) { return CustomCellDraw(QString::number(lignes[i].*champ), genre); };
        };
        tableau->remplir({{.titre = "Site",
                           .cellule = [](int i) { return CustomCellDraw(lignes[i].site, CelluleTexte, "G"); },
                           .largeur = ColonneTableau::Reste},
                          {.titre = "Position",
                           .cellule = nombre(&Ligne::position, CellulePosition),
                           .alignement = AlignerCentre,
                           .ordre = Qt::AscendingOrder},
                          {"Évolution", nombre(&Ligne::variation, CelluleVariation)},
                          {.titre = "Visites",
                           .cellule = nombre(&Ligne::visites, CelluleNombre),
                           .aide = "Visites de la semaine",
                           .alignement = AlignerDroite}},
                         std::size(lignes), {.clic = [](int i) { noter(QString("clic sur la ligne %1").arg(i)); }});
        // Counted from the fixed rows, so that the mark falls among the data whatever number of
        // fixed rows the type has.
        tableau->gestionnaire->AjouterLigneMarquee(tableau->grille->lignesFixes() + 1);
        // Three types a line, the label above its table: type 5 has its label in row 2 and its
        // grid in row 3, both in column 2.
        disposition->addWidget(new QLabel(QStringLiteral("Type %1").arg(type)), type / 3 * 2, type % 3);
        disposition->addWidget(tableau->grille, type / 3 * 2 + 1, type % 3);
    }
    return page;
});

} // namespace
