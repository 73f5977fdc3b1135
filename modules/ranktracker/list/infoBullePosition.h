#pragma once

#include "displaykit/TGraphiqueEcran.h"

// The balloon of a rank on a chart over time: the rank, or "HORS LIMITES" below the chart's depth, and its date; none
// where there is no rank. With `nommer` it says whose curve that is.
QString infoBullePosition(const TGraphiqueEcran::Survol &sous, int profondeur, bool nommer);
