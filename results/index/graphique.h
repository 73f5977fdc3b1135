#pragma once

#include "charts/TGraphique.h"
#include "results/index/TGestionPresence.h"

// A curve for each engine: the pages of a site over time. On screen its legend has ticks.
TGraphique graphiquePresence(const TGestionPresence &presence, int site, bool pourRapport);
