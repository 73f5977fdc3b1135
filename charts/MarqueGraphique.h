#pragma once

#include "charts/TGraphique.h"

#include <QRectF>

class QPainter;

// The labels that stand at points, bars and slices.

QString texteMarque(const TSerie &serie, const TPointGraphique &point);
// Empty when the point has no label.
QSizeF tailleMarque(const TSerie &serie, const TPointGraphique &point);
// `marges` are those of `rect` around the text.
void peindreMarque(QPainter &peintre, const TSerie &serie, const TPointGraphique &point, const QRectF &rect,
                   const QMarginsF &marges);
