#include "results/positions/valeursComparees.h"

#include <cmath>

std::optional<int> RangCompare::variation() const
{
    if (inconnu || !avant)
        return {};
    if (rang > 0 && *avant > 0)
        return *avant - rang;
    return rang > 0 ? PositionNouvelle : *avant > 0 ? PositionDisparue : 0;
}

double arrondirAuDessus(double valeur)
{
    return std::ceil(arrondir(valeur, 6));
}

std::optional<double> ecart(bool comparable, double valeur, double avant, int decimales)
{
    if (!comparable)
        return {};
    return arrondir(valeur - avant, decimales);
}
