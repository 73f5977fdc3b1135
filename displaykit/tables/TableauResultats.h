#pragma once

#include "displaykit/tables/ColonneTableau.h"
#include "displaykit/tables/TGestionnaireTableau.h"

#include <memory>

// What order and search read of each cell, by column, then by row. A table makes it itself; where there may be a row
// for every page of a site, a job does, on its own thread.
struct TextesTableau
{
    using Ptr = std::shared_ptr<const TextesTableau>;
    static Ptr preparer(const QList<ColonneTableau> &colonnes, qsizetype lignes);

    std::vector<std::vector<QString>> textes;
    std::vector<std::vector<CleTri>> cles;
};

// What concerns all rows of a table.
struct LignesTableau
{
    // A click anywhere in a row. The one under the mouse is lit.
    std::function<void(int ligne)> clic = {};
    std::function<bool(int ligne)> estMarquee = {}; // in red
    // Rows come in groups, and these open one. The heading of the group at the top stays in view, the next ones are
    // announced at the foot.
    std::function<bool(int ligne)> estTitre = {};
    bool titresEntiers = false; // a heading is one cell across the table
    int annonces = 1;
    // How many of the next rows hang below one, which opens and closes them. All are closed at first.
    std::function<qsizetype(int ligne)> enfants = {};
    // The table has only some of the rows, so it doesn't sort: a click on the title of a column asks for its order.
    std::function<void(int cle)> trier = {};
    TextesTableau::Ptr textes = {};
};

// The table of every screen, filled by naming its columns.
//
//   TableauResultats m_tableau{&ecran.zone(), TableauSimple, true};
//
//   m_tableau.remplir({{.titre = T::site(), .cellule = [=](int i) { return sites[i].nom; },
//                       .largeur = ColonneTableau::Reste},
//                      {.titre = T::liens(), .cellule = [=](int i) { return celluleNombre(sites[i].liens); }}},
//                     sites.size());
class TableauResultats : public QObject
{
public:
    // A popup has no zone. The grid belongs to the view that it is given to.
    TableauResultats(TGestionnairePositionnementZoneGenerique *zone, GenreTableau genre, bool triable,
                     QObject *parent = nullptr);
    ~TableauResultats() override;

    // Without rows the table hides, and its view says so.
    void remplir(QList<ColonneTableau> colonnes, qsizetype lignes, LignesTableau communes = {});
    bool vide() const { return m_lignes == 0; }

    // The row that a row of the grid shows, -1 for none: a heading that stays in view is that of its group.
    int ligne(int ligneDeGrille) const;
    // Where the grid shows it.
    int ligneDeGrille(int ligne) const { return m_fixes + ligne; }
    const QList<ColonneTableau> &colonnes() const { return m_colonnes; }
    // The place of the column with that key, -1 while it is hidden.
    int colonne(int cle) const;
    // How the database has sorted the rows.
    void marquerTri(int cle, bool descendant);

    Grille *const grille;
    TGestionnaireTableau *const gestionnaire;

private:
    void ecrireColonne(int colonne);
    void ecrire(int colonne, int ligneDeGrille, const Cellule &cellule, bool fusionnee = false);
    bool titreEntier(int ligne) const;
    Cellule cellule(int colonne, int ligneDeGrille) const;
    void cliquer(int colonne, int ligneDeGrille);

    QList<ColonneTableau> m_colonnes;
    LignesTableau m_communes;
    int m_lignes = 0;
    int m_fixes = 1; // rows of the grid before the first
};
