#pragma once

#include "displaykit/tables/Grille.h"
#include "displaykit/tables/MesureTexte.h"

// Draws the cells of a grid that no table manages: its text, a check box or what the screen draws.
class PeintreSimple : public PeintreGrille
{
public:
    explicit PeintreSimple(const Grille &grille) : m_grille(grille) {}

    int dessinerCellule(QPainter *peintre, int colonne, int ligne, const QRect &zone) override;

    // The height that a cell's text needs in its column.
    static int hauteurTexte(const Grille &grille, int colonne, int ligne);

private:
    const Grille &m_grille;
    MesureTexte m_mesure;
};

// A picture that fills a cell less the margin, its proportions kept.
void dessinerImageCellule(QPainter &peintre, const QRect &zone, const QPixmap &image, int marge);
