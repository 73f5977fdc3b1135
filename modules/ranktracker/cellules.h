#pragma once

#include "displaykit/tables/Cellule.h"
#include "results/positions/valeursComparees.h"

// How the tables of this screen show their figures.

// "Incident" where the request failed. With `comparee` a rank has its change beside it; `nouveau` takes the place of
// the word for a new position.
Cellule celluleRang(const RangCompare &rang, bool comparee, const QString &nouveau = {});
// With `comparee` it keeps room for its change, and shows `sansVariation` where it has none.
Cellule celluleChiffre(const ValeurComparee &chiffre, bool comparee, const QString &unite = {},
                       const QString &sansVariation = {});
