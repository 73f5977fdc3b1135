#include "Galerie.h"

#include "displaykit/tables/TGestionnaireTableau.h"

#include <QVBoxLayout>

// What the mouse does in tables: magnifiers, columns chosen by their header, buttons in rows, linked tables.

namespace {

Grille *creer(QLayout *disposition, const QList<QStringList> &lignes)
{
    auto *grille = new Grille;
    grille->setMinimumSize(820, 24 + 29 * 4);
    disposition->addWidget(grille);
    grille->setTaille(int(lignes.first().size()), int(lignes.size()));
    for (int l = 0; l < lignes.size(); ++l)
        grille->setLigne(l, lignes[l]);
    return grille;
}

const PageGalerie page("Tableaux - liens et colonnes", [] {
    auto *page = new QWidget;
    auto *disposition = new QVBoxLayout(page);

    // Counts that open a list, and columns of which a header chooses a range.
    Grille *comptes = creer(disposition, {{"Site", "Liens", "Sites liants", "Diversité", "Pages liées", "Ancres"},
                                          {"www.exemple.fr", "1250", "87", "7 %", "0", "310"},
                                          {"autre.fr", "0", "0", "0 %", "12", "41"},
                                          {"boutique.fr", "48", "9", "19 %", "3", "27"}});
    auto *tableau = new TGestionnaireTableau(nullptr, comptes, TableauSimple, false, comptes);
    comptes->setCellule([comptes](int colonne, int ligne) {
        return CustomCellDraw(comptes->texte(colonne, ligne), colonne == 0 ? 21 : 5);
    });
    tableau->SetColonneExtensible(0);
    tableau->AjouterColonneValeurNulle(1);
    tableau->AjouterColonneValeurNulle(4);
    tableau->ViderColonnesListe(true);
    for (int colonne = 1; colonne <= 5; ++colonne)
        tableau->AjouterColonneListe(colonne);
    tableau->SetPageColonnes(2, 3);
    tableau->AjouterAideColonne(5, QStringLiteral("Les ancres n'ont pas été relevées."));
    tableau->FinRemplissage();
    QObject::connect(comptes, &Grille::clic, comptes, [tableau](int colonne, int ligne) {
        if (ligne == 0 && tableau->EstColonneDansListe(colonne))
            tableau->SetPageColonnes(colonne, colonne);
        noter(QStringLiteral("clic sur la colonne %1 de la ligne %2").arg(colonne).arg(ligne));
    });

    // Buttons and links in rows.
    Grille *pages = creer(disposition, {{"Projet", "Page", "Rapport"},
                                        {"Mon projet", "http://www.exemple.fr/contact", "Mai"},
                                        {"Un autre projet", "http://www.exemple.fr/plan", "Juin"},
                                        {"Exemple", "https://autre.fr/accueil", "Juillet"}});
    auto *liens = new TGestionnaireTableau(nullptr, pages, TableauSimple, false, pages);
    pages->setCellule([pages](int colonne, int ligne) {
        static constexpr int genres[] = {8, 11, 1};
        return CustomCellDraw(pages->texte(colonne, ligne), genres[colonne]);
    });
    liens->SetColonneExtensible(2);
    liens->SetColonnesMarquees(0, 0);
    liens->SetColonneLienTexte(0);
    liens->SetLienIcone(1);
    liens->SetLienTexte(2, QStringLiteral("Voir"));
    liens->FinRemplissage();
    QObject::connect(pages, &Grille::clic, pages, [liens](int, int ligne) {
        const QString ou = liens->GetSurTexteLien()   ? "le nom"
                           : liens->GetSurLienIcone() ? "Analyse de page"
                           : liens->GetSurLienTexte() ? "Voir"
                                                      : "la ligne";
        noter(QStringLiteral("clic sur %1 (ligne %2)").arg(ou).arg(ligne));
    });

    // The same keyword lights up in both tables.
    QList<TGestionnaireTableau *> lies;
    for (const QStringList &mots : {QStringList{"sac", "montre", "train"}, QStringList{"train", "sac", "lampe"}}) {
        Grille *grille = creer(disposition, {{"Mot clé", "Poids"}, {mots[0], "3"}, {mots[1], "2"}, {mots[2], "1"}});
        lies << new TGestionnaireTableau(nullptr, grille, TableauSimple, false, grille);
        lies.last()->SetColonneExtensible(0);
        lies.last()->FinRemplissage();
    }
    lies[0]->SetColonneComparee(0, lies[1], true);
    return page;
});

} // namespace
