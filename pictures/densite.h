#pragma once

#include <QImage>

class QPainter;

// On a dense screen a picture has more pixels than its size in the code says. Measure it with tailleImage, never with
// its own width() and height().

// Pixels of the screen for one of the code's: 1 unless the program says otherwise, before its first picture.
void choisirDensite(double densite);
double densiteImages();

QSize tailleImage(const QImage &image);
// A transparent picture of that size to paint on, as dense as the others.
QImage imageVierge(const QSize &taille);
// Fills the rectangle with the picture. Edges fall on the screen's pixels, so neighbours join at any density.
void etirerImage(QPainter &toile, const QRect &rect, const QImage &image);
