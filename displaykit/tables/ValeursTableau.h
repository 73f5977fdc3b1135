#pragma once

#include <QColor>
#include <QDateTime>
#include <QString>

// How tables write positions, ranks and their changes.

// Beyond it, either way, a number is a code: not positioned, new or lost.
inline constexpr int dernierePosition = 5000;

struct TexteVariation
{
    QString texte;
    QColor couleur;
};

inline constexpr QColor couleurDisparu{112, 0, 0}, couleurBaisse{219, 0, 0}, couleurEgal{149, 149, 149},
    couleurHausse{104, 193, 0}, couleurNouveau{247, 148, 29}, couleurNeutre{149, 149, 149};

TexteVariation GetTexteVariation(int variation);
TexteVariation GetTexteVariationReelle(const QString &texte);
// For values that had better fall.
TexteVariation GetTexteVariationReelleInverse(const QString &texte);
// The colour that the first of "=", "+" and "-" in the codes asks for; invalid without one.
QColor couleurSigne(const QString &codes);

bool EstNombre(const QString &texte);
// False for a text that isn't an integer or is too long for one.
bool lireEntier(const QString &texte, int &valeur);
QString GetSuffixeOrdinal(int nombre);

// Moments are stored in cells as days since the end of 1899, with the time as their fraction.
QDateTime dateDepuisNombre(double jours);
