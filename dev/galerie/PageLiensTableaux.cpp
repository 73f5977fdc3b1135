/*
 * Builds four tables on one page to try out what a click can do in them. The first has counts with
 * a magnifier and headers that choose a column, the second has several click targets per row, and
 * the last two are linked through their keyword column. Each table comes from creer, which adds it
 * to the page's layout, and is then described by column functions that receive a row number.
 */
#include "Galerie.h"

#include "displaykit/tables/TableauResultats.h"

#include <QVBoxLayout>

// What the mouse does in tables: magnifiers, columns chosen by their header, buttons in rows, linked tables.

namespace {

TableauResultats *creer(QWidget *page)
{
    auto *tableau = new TableauResultats(nullptr, TableauSimple, false, page);
    tableau->grille->setMinimumSize(820, 24 + 29 * 4);
    // The page must already have its layout, which is why the builder sets one before the first
    // call.
    page->layout()->addWidget(tableau->grille);
    return tableau;
}

const PageGalerie page("Tableaux - liens et colonnes", [] {
    auto *page = new QWidget;
    page->setLayout(new QVBoxLayout);

    // Counts that open a list, and columns one of which is chosen by its title.
    struct Site
    {
        QString nom;
        int liens, liants, pages;
        QString diversite;
    };
    // Static so that the cell functions can read it without a capture, long after the builder has
    // returned.
    static const QList<Site> sites{
        {"www.exemple.fr", 1250, 87, 0, "7 %"}, {"autre.fr", 0, 0, 12, "0 %"}, {"boutique.fr", 48, 9, 3, "19 %"}};
    TableauResultats *comptes = creer(page);
    comptes->gestionnaire->ViderColonnesListe(true);
    QList<ColonneTableau> colonnes{
        {.titre = "Site",
         .cellule = [](int i) { return CustomCellDraw(sites[i].nom, CelluleSerie); },
         .largeur = ColonneTableau::Reste},
        {.titre = "Liens",
         .cellule = [](int i) { return celluleNombre(sites[i].liens); },
         .clic = [](int i) { noter("clic sur les liens de " + sites[i].nom); },
         .signe = ColonneTableau::Loupe},
        {"Sites liants", [](int i) { return celluleNombre(sites[i].liants); }},
        {"Diversité", [](int i) { return CustomCellDraw(sites[i].diversite, CelluleNombre); }},
        {.titre = "Pages liées",
         .cellule = [](int i) { return celluleNombre(sites[i].pages); },
         .clic = [](int i) { noter("clic sur les pages de " + sites[i].nom); },
         .signe = ColonneTableau::Loupe},
        {"Ancres", [](int) { return Cellule(); }}};
    // Starts at 1, so the site name in column 0 can't be chosen. Each function keeps its own c and
    // chooses that single column, as first and last of the range.
    for (int c = 1; c < colonnes.size(); ++c)
        colonnes[c].choisir = [=] { comptes->gestionnaire->SetPageColonnes(c, c); };
    comptes->remplir(colonnes, sites.size());
    // Starts with a range of two, "Sites liants" and "Diversité", until a header is clicked.
    // Column 5 in the next call is "Ancres", whose cells are empty.
    comptes->gestionnaire->SetPageColonnes(2, 3);
    comptes->gestionnaire->AjouterAideColonne(5, "Les ancres n'ont pas été relevées.");

    // Buttons and links in rows.
    struct Analyse
    {
        const char *projet, *adresse, *rapport;
    };
    static constexpr Analyse analyses[] = {{"Mon projet", "http://www.exemple.fr/contact", "Mai"},
                                           {"Un autre projet", "http://www.exemple.fr/plan", "Juin"},
                                           {"Exemple", "https://autre.fr/accueil", "Juillet"}};
    // Makes a click handler that names the place clicked. Keeping the bare pointer ou is enough,
    // since it is given string literals, which last as long as the program.
    const auto clic = [](const char *ou) {
        return [=](int i) { noter(QStringLiteral("clic sur %1 (%2)").arg(ou, analyses[i].projet)); };
    };
    creer(page)->remplir({{.titre = "Projet",
                           .cellule = [](int i) { return CustomCellDraw(analyses[i].projet, CelluleProjet); },
                           .clic = clic("la cellule"),
                           .signe = ColonneTableau::Fond,
                           .clicTexte = clic("le nom")},
                          {.titre = "Page",
                           .cellule = [](int i) { return CustomCellDraw(analyses[i].adresse, CelluleAnalyserPage); },
                           .clicBouton = clic("Analyse de page")},
                          {.titre = "Rapport",
                           .cellule = [](int i) { return analyses[i].rapport; },
                           .largeur = ColonneTableau::Reste,
                           .clicBouton = clic("Voir"),
                           .bouton = "Voir"}},
                         std::size(analyses));

    // The same keyword lights up in both tables.
    QList<TGestionnaireTableau *> lies;
    // The lists differ in order and content: "sac" is row 0 here and row 1 there, while "montre"
    // and "lampe" each occur in one table only. A match therefore has to go by text and not by
    // row.
    for (const QStringList &mots : {QStringList{"sac", "montre", "train"}, QStringList{"train", "sac", "lampe"}}) {
        TableauResultats *tableau = creer(page);
        tableau->remplir(
            {{.titre = "Mot clé", .cellule = [mots](int i) { return mots[i]; }, .largeur = ColonneTableau::Reste},
             {"Poids", [](int i) { return QString::number(3 - i); }}},
            mots.size());
        lies << tableau->gestionnaire;
    }
    // Called once, on the first manager with the second as argument, after both tables have been
    // filled.
    lies[0]->SetColonneComparee(0, lies[1], true);
    return page;
});

} // namespace
