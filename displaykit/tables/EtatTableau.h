#pragma once

#include "displaykit/tables/Grille.h"

#include <QPointer>

// What a table knows about its columns, rows and the mouse. The drawing and the mouse code read it; the operations of
// TGestionnaireTableau change it.

enum AlignementTableau { AlignerGauche = 0, AlignerDroite = 1, AlignerCentre = 2 };

struct TMessageAideTableau
{
    int colonne;
    int ligne;
    QString texte;
};

struct TMainTableau
{
    int colonne;
    int ligne;
    bool colonneEntiere;
    bool sansEntete;

    bool concerne(int c, int l) const
    {
        return colonneEntiere ? c == colonne && (l != 0 || !sansEntete) : c == colonne && l == ligne;
    }
};

// Columns from first to last; none when they are below 0.
struct PlageColonnes
{
    int premiere = -1;
    int derniere = -1;
    bool contient(int colonne) const { return premiere >= 0 && colonne >= premiere && colonne <= derniere; }
};

enum GenreTableau {
    TableauSimple = 0,
    TableauPremiereFixe = 1, // column
    TableauSansEntete = 2,
    TableauProjets = 3,
    TableauLignesHautes = 4,
    TableauColonnesEgales = 5,
    TableauBalises = 6, // markup in cells
    TableauBalisesSansEntete = 7,
    TableauLignesBasses = 8
};

struct EtatTableau
{
    QPointer<Grille> grille;
    int type = TableauSimple;
    bool triable = false;

    QList<TMessageAideTableau> messagesAide;
    QHash<int, int> alignements;
    QHash<int, int> largeursFixes;
    QHash<int, int> largeursMesurees; // what cells need that were measured as they were written
    QHash<int, QString> aidesColonne; // columns that show only a help icon
    QList<TMainTableau> mains;
    QList<int> colonnesReparties;
    int colonneExtensible = -1;
    bool extensibleEntiere = false; // it never cuts its cells
    QList<int> colonnesCedantes;    // leave it their width where it lacks some

    PlageColonnes colonnesMarquees; // lit together in the row under the mouse
    QList<int> lignesMarquees;
    QList<int> colonnesValeurNulle; // their values are clickable and show a magnifier
    bool valeursNullesAcceptees = false;

    QList<int> colonnesListe; // take part in the choice of a page of columns
    bool pageCommeTri = false;
    PlageColonnes page{0, 0};

    int colonneLienTexte = -1;
    int colonneLienBouton = -1; // a button in the row under the mouse
    QString titreLienBouton;
    int colonneLienIcone = -1;
    std::function<bool(int ligne)> estTitre; // rows come in groups, and this one is the heading of one
    QHash<int, int> titresRepetes;           // the heading that each row out of the list repeats
    int titresAnnonces = 1;                  // rows at the foot, for the headings that are still to come
    int colonneRecherche = -1;
    int colonneComparee = -1;
    QString valeurSurlignee;

    int colonneSurvolee = -1;
    int ligneSurvolee = -1;
    bool surTexteLien = false;
    bool surLienTexte = false;
    bool surLienIcone = false;

    bool estEntete(int ligne) const { return ligne == 0 && grille->lignesFixes() > 0; }
    bool estDonnee(int ligne) const { return ligne >= grille->lignesFixes(); }
    bool estSurvolee(int colonne, int ligne) const { return colonne == colonneSurvolee && ligne == ligneSurvolee; }
    bool estColonneTri(int colonne) const;
    bool estLigneGroupe(int ligne) const;
    // A heading that stays in view; a click on it brings its group.
    bool estTitreRepete(int ligne) const;
    bool estValeurNonNulle(int colonne, const QString &texte) const;
    bool estDansPage(int colonne) const { return colonnesListe.contains(colonne) && page.contient(colonne); }
    const TMessageAideTableau *messageAide(int colonne, int ligne) const;
    // From the right edge of a cell to its help icon: in a header the arrow of the sort stands behind it.
    int retraitAide(int colonne, int ligne) const { return estEntete(ligne) && estColonneTri(colonne) ? 32 : 20; }
    // What both take of a header's width.
    int reserveEntete(int colonne) const
    {
        return (estColonneTri(colonne) ? 12 : 0) + (messageAide(colonne, 0) ? 20 : 0);
    }
    // The chosen alignment, or the default of the cell's kind.
    int alignement(int colonne, const Cellule &cellule) const;
};
