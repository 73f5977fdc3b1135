#pragma once

#include "charts/TGraphique.h"

#include <QRectF>

class QPainter;

// The legend of a chart: takes its place at one side, paints itself and knows its entries.
class LegendeGraphique
{
public:
    struct Entree
    {
        int indice; // of its series, in a legend of values of its point
        double largeur;
        QRectF rect;
    };
    // Takes its room away from what is free.
    void placer(const TGraphique &graphique, QRectF &libre);
    void peindre(QPainter &peintre, const TGraphique &graphique) const;
    // The series whose entry lies there, in a legend of values the point; -1 for none.
    int entreeSous(const QPointF &place) const;
    QRectF rect() const { return m_rect; }
    const QList<Entree> &entrees() const { return m_entrees; }

private:
    static QList<Entree> entrees(const TGraphique &graphique, double largeurMaximale);
    void placerEnRangees(QList<Entree> entrees, bool enHaut, QRectF &libre);
    void placerEnColonne(QList<Entree> entrees, bool aGauche, QRectF &libre);

    QRectF m_rect;
    QList<Entree> m_entrees;
};
