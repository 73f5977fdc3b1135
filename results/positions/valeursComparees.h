#pragma once

#include "runtime/arrondis.h"

#include <optional>

// What a cell of a table holds: a value, and how it stands against an earlier report.

// Codes that tables draw as words and sort after all ranks.
inline constexpr int SansPosition = 10000, PositionNouvelle = 10001, PositionDisparue = -10001;

struct RangCompare
{
    int rang = 0;             // 0: not found
    std::optional<int> avant; // none without a compared report, and where its request failed
    bool inconnu = false;     // the request failed: the site may well be where it was

    // Places won, or one of the two codes. None unless both ranks are known.
    std::optional<int> variation() const;
};

struct ValeurComparee
{
    std::optional<double> valeur;    // none: nothing was measured, shown as "-"
    std::optional<double> variation; // none: nothing to compare with
};

// To the next integer, unless it is only the noise of a sum that passes one.
double arrondirAuDessus(double valeur);
// The rounded change, where there is something to compare. Scores come as they are shown: who subtracts one report from
// the other gets the same.
std::optional<double> ecart(bool comparable, double valeur, double avant, int decimales = 0);
