#pragma once

#include "displaykit/Grille.h"

// Draws the cells of a grid that no table manages: its text, a check box or what the screen draws.
class PeintreSimple : public PeintreGrille
{
public:
    explicit PeintreSimple(const Grille &grille) : m_grille(grille) {}

    int dessinerCellule(QPainter *peintre, int colonne, int ligne, const QRect &zone) override;

    // The height that a cell's text needs in that width.
    static int hauteurTexte(const Grille &grille, int colonne, int ligne, int largeur);

private:
    const Grille &m_grille;
};

// A picture in the middle of a cell, smaller when it doesn't fit.
void dessinerImageCellule(QPainter &peintre, const QRect &zone, const QPixmap &image, int marge);
