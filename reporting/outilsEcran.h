#pragma once

#include "displaykit/libelles.h"
#include "displaykit/travailler.h"

class QLabel;

// What the screens of the export are built from.

// Plain text, whatever it holds.
QLabel *creerLibelle(const QString &texte, int hauteur = 11, bool gras = false, const QColor &couleur = Qt::black);
void colorerFond(QWidget *panneau, const QColor &couleur);

// A wait frame that covers the screen and takes its keys, until what this gives is called.
std::function<void()> couvrir(QWidget *ecran, const QString &titre);

// As travailler(), with or without a result, under such a frame.
template<class... Resultat>
void patienter(QWidget *ecran, const QString &titre, auto travail, auto suite)
{
    const auto fin = [=, decouvrir = couvrir(ecran, titre)](auto resultat) {
        decouvrir();
        suite(resultat);
    };
    if constexpr (sizeof...(Resultat) == 0)
        travailler(ecran, travail, fin);
    else
        travailler<Resultat...>(ecran, travail, fin);
}
