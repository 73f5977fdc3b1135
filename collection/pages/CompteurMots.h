#pragma once

#include "collection/pages/Tan.h"

#include <QHash>

// Cuts texts into words and counts them.
class CompteurMots
{
public:
    // A text as its words are written here: small letters, no accents, a blank for each separator.
    static QString simplifier(QStringView texte);
    static bool contientUnMot(QStringView texte);

    // Counts the words of a text whose entities are decoded, and appends their numbers to suite.
    void compter(QStringView texte, double poids, std::vector<int> &suite);
    // By number. The counter is spent afterwards.
    std::vector<Tpage_Mot> prendreLesMots() { return std::move(m_mots); }

private:
    int compterMot(QStringView mot, double poids);

    std::vector<Tpage_Mot> m_mots;
    QHash<QStringView, int> m_numeros; // views of the texts in m_mots
};
