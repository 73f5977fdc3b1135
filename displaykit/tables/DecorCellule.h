#pragma once

#include "displaykit/tables/DessinCellule.h"

// What lies behind a cell's content: background, separators, bands of marked and lit rows, header pieces, help icon,
// group heading, magnifier. The magnifier also sets the style of the text that follows.
void dessinerFondCellule(DessinCellule &d);
// The background and the line under it alone.
void dessinerFondSimple(DessinCellule &d);
// The heading of a group of rows, over the whole cell.
void dessinerFondGroupe(DessinCellule &d);
