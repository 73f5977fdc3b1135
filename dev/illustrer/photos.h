#pragma once

#include <QImage>

// What the screen shows where that X window lies, popups and docked programs included, once nothing moves there.
QImage photographier(const QString &fenetre);

QImage premierePage(const QString &pdf);

// With a palette of its own: a third of the size, and no dithering.
void enregistrerPNG(const QImage &image, const QString &chemin);
