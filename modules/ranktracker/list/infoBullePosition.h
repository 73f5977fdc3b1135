#pragma once

class TGraphiqueEcran;

// The balloon of a rank on a chart over time: the rank, or "HORS LIMITES" below the chart's depth, and its date. Hides
// it where there is no rank. With `nommer` it says whose curve that is.
void montrerInfoBullePosition(TGraphiqueEcran &graphique, int serie, int point, int profondeur, bool nommer);
