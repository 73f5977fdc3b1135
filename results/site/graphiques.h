#pragma once

#include "charts/TGraphique.h"
#include "results/site/TGASRRepertoire.h"
#include "results/site/TInfoDPAGroupes.h"

// The charts of a site audit, for screens and reports. Preparer gives a chart its look once; Remplir replaces what it
// shows.

void PreparerGraphCamembert(TGraphique &g, bool legendeADroite);
// Returns the path that each slice opens; it is empty for "Autres" and the root entry.
QStringList RemplirGraphRepertoires(TGraphique &g, const TGASRRepertoire &niveau,
                                    const QString &separateurDecimal = ".");

void PreparerGraphBarres(TGraphique &g);
// One series for the site, or one for each of groupesHorsAccueil().
void RemplirGraphDistance(TGraphique &g, const TInfoDPAGroupes &distances, bool toutLeSite);

void PreparerGraphHisto(TGraphique &g);
// Returns the id of each bar's group. One without pages has no bar.
QList<int> RemplirGraphGroupes(TGraphique &g, const TInfoDPAGroupes &distances);
