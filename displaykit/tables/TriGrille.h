#pragma once

#include <QString>

#include <functional>
#include <vector>

// One column's part in the order of rows.
struct CritereTri
{
    int colonne = -1;
    bool descendant = false;
};

// What a cell is sorted by: numbers by value, then texts without regard to case, and at the end in both directions
// whatever stands for no value.
struct CleTri
{
    enum Classe : quint8 { Nombre, Texte, SansValeur };
    double valeur = 0;
    Classe classe = SansValeur;
};

// Keys of a column's texts. estCode tells for the text at an index whether a number beyond 5000 is a code for
// "no position", "new" or "lost" there; it is asked for such numbers only.
std::vector<CleTri> clesTri(const std::vector<QString> &textes, const std::function<bool(size_t)> &estCode);

// Puts the row numbers in order. cles holds for each criterion the keys, by row number less premiere.
void trierLignes(std::vector<int> &lignes, int premiere, const std::vector<CritereTri> &criteres,
                 const std::vector<std::vector<CleTri>> &cles);
