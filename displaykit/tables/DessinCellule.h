#pragma once

#include "displaykit/tables/EtatTableau.h"
#include "displaykit/tables/MesureTexte.h"

#include "pictures/TFormG.h"

// A rectangle whose right and bottom edges lie outside it.
struct Cadre
{
    int gauche = 0;
    int haut = 0;
    int droite = 0;
    int bas = 0;

    int largeur() const { return droite - gauche; }
    int hauteur() const { return bas - haut; }
    QRect rect() const { return {gauche, haut, largeur(), hauteur()}; }
    Cadre avecGauche(int g) const { return {g, haut, droite, bas}; }
    Cadre avecDroite(int d) const { return {gauche, haut, d, bas}; }
};

// The drawing of one cell. The same routines draw a cell, measure it (without a painter) and tell where it can be
// clicked: each gives the width that it needs.
class DessinCellule
{
public:
    DessinCellule(const EtatTableau &etat, MesureTexte &mesure, QPainter *toile, int colonne, int ligne,
                  const QRect &rect, const Cellule &description);

    const EtatTableau &etat;
    MesureTexte &mesure;
    QPainter *const toile; // null when nothing is drawn
    const int colonne;
    const int ligne;
    const Cellule &description;
    const Cadre cellule; // the whole cell; empty when its width is only measured
    Cadre zone;          // what is left of it for the next piece
    StyleTexte style;
    int alignement = AlignerGauche;

    // Left and right ends of the clickable text and of a button, when the cell has them.
    PlageColonnes texteLien;
    PlageColonnes bouton;
    PlageColonnes boutonSurvol;

    bool entete() const { return m_entete; }
    bool survolee() const { return etat.estSurvolee(colonne, ligne); }

    int ecrireTitre(const QString &titre);
    int ecrireTexte(const QString &texte);
    int ecrireTexteTronque(const QString &texte);
    // An integer with its ordinal suffix above the line.
    int ecrireOrdinal(int nombre);
    // In the middle of a rectangle; gives the picture's width.
    int dessinerImage(int numero, const Cadre &cadre) const;
    void dessiner3Images(int gauche, int centre, int droite, const Cadre &cadre) const;
    void dessinerBoutonSurvol();
    // The top of a line of text in the middle of a rectangle.
    int hautTexte(const StyleTexte &s, const Cadre &cadre) const;
    static int largeurImage(int numero) { return FormG().getLargeurImage(numero); }

private:
    int ecrireAligne(const QString &texte, bool tronquer);

    const bool m_entete;
};
