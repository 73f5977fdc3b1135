#pragma once

#include "displaykit/tables/DessinCellule.h"

// A value and its variation, in the cell's zone; gives the width they need. An unknown kind shows the value.
int dessinerEvolution(DessinCellule &d);
// A link with its pictures and its second text.
int dessinerLien(DessinCellule &d);
