#pragma once

#include <cmath>

// Halves go to the even neighbour; never "-0".
inline double arrondir(double valeur, int decimales = 0)
{
    const double facteur = std::pow(10, decimales);
    return std::nearbyint(valeur * facteur) / facteur + 0.0;
}

inline int arrondirEntier(double valeur)
{
    return int(std::nearbyint(valeur));
}

// In per cent with two decimals; 0 of nothing.
inline double partEnPourCent(double part, double total)
{
    return total > 0 ? std::nearbyint(part / total * 10000) / 100 + 0.0 : 0;
}
