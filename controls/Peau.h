#pragma once

#include <QImage>
#include <QRect>

class QPainter;

// A skin in three pieces: its two ends keep their width, the middle is stretched.
struct Peau
{
    QImage gauche, centre, droite;

    // `largeurDroite` is the room of the right end: its own width where none is given.
    void dessiner(QPainter &toile, const QRect &zone, int largeurDroite = -1) const;
};

// The skin made of the pictures named prefix + G, C and D.
Peau LirePeau(const QString &prefixe);
