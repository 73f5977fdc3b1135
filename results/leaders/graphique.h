#pragma once

#include "charts/TGraphique.h"
#include "results/leaders/TgestionEvoLeaders.h"

// One bar for each of the first `n`; no chart for fewer than two.
std::optional<TGraphique> graphiqueLeaders(const TgestionEvoLeaders &evolution, int n);
