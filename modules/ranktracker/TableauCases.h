#pragma once

#include "displaykit/tables/TGestionnaireTableau.h"
#include "results/positions/valeursComparees.h"

class TGestionnairePositionnementZone;

// What a cell shows, what it is sorted by, and what a copy holds of it.
struct Case
{
    Cellule dessin;
    QString tri, copie;

    static Case texte(const QString &texte, int genre = CelluleTexte);
    static Case rang(int rang);
    // With its change. `nouveau` takes the place of the word for a new position.
    static Case rang(const RangCompare &rang, const QString &nouveau = {});
    // With `comparee` it keeps room for its change, and shows `sansVariation` where it has none.
    static Case chiffre(const ValeurComparee &chiffre, bool comparee, const QString &unite = {},
                        const QString &sansVariation = {});
};

// A result table over rows that stay in their own types: it asks for each cell when it needs it.
class TableauCases : public QObject
{
public:
    struct Contenu
    {
        QList<Case> entetes;
        int lignes = 0;
        std::function<Case(int colonne, int ligne)> valeur; // holds what it reads; rows count from 0
        // Where rows come in groups: which ones open a group. The title of the one at the top stays in view.
        std::function<bool(int ligne)> estTitre{};
        bool titresEntiers = false; // a title is one cell across the table

        static QList<Case> titres(const QStringList &textes);
    };

    // In a popup there is no zone.
    TableauCases(TGestionnairePositionnementZone *zone, int typeTableau, bool triable, QObject *parent);

    Grille *grille() const { return m_grille; }
    TGestionnaireTableau *operator->() const { return m_tableau; }

    // A table without rows is hidden.
    void remplir(Contenu contenu);
    bool vide() const { return m_contenu.lignes == 0; }
    // The row of the contents that a row of the grid shows; -1 for the header.
    int indice(int ligne) const { return m_grille->entier(colonnes(), ligne, -1); }
    void copier() const;
    QWidget *creerBande() const; // with the copy button

private:
    int colonnes() const { return m_contenu.entetes.size(); } // two hidden ones follow: the row's number, its level
    Case valeur(int colonne, int ligne) const;

    Grille *m_grille;
    TGestionnaireTableau *m_tableau;
    Contenu m_contenu;
};
