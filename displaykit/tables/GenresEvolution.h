#pragma once

#include "displaykit/tables/DessinCellule.h"

inline constexpr int nombreGenresEvolution = 10;

// A value and its variation, in the cell's zone; gives the width they need. A kind beyond the ten shows the value.
int dessinerEvolution(DessinCellule &d);
// A link with its pictures and its second text.
int dessinerLien(DessinCellule &d);
