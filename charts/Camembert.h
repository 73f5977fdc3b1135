#pragma once

#include "charts/TGraphique.h"

#include <QRectF>

class QPainter;

// A pie: its slices clockwise from the top, each with its label beside it.
class Camembert
{
public:
    // The place for the pie and its labels. Where the labels would leave too little and the legend says the same,
    // they are left out.
    void placer(const TSerie &serie, const QRectF &place, bool avecLegende);
    void peindre(QPainter &peintre, const TSerie &serie, const QSizeF &toile) const;
    // The point whose slice holds the place, -1 for none.
    int trancheSous(const QPointF &place) const;
    QPointF centre(int point) const;

private:
    struct Tranche
    {
        int point;
        double debut, etendue; // degrees, counter-clockwise from the right
        QPointF sens() const;
    };
    struct Marque
    {
        int point;
        QPointF ancre;
        QRectF rect;
        double bord; // where its line ends
    };
    QList<Marque> placerMarques(const TSerie &serie, const QSizeF &toile, bool droite) const;

    QList<Tranche> m_tranches;
    QPointF m_centre;
    double m_rayon = 0;
    bool m_marques = true;
};
