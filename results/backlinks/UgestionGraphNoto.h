#pragma once

#include "charts/TGraphique.h"
#include "results/backlinks/TBacklink_Qualite.h"
#include "results/backlinks/TBacklink_syntheseEvo.h"

// The charts of backlinks, for screens and reports.

constexpr int SitesParGraphique = 5;

struct GraphEvolution
{
    TGraphique graphique;
    QList<QStringList> bulles; // HTML, by series and point
};
// A line for each of the five sites from `premier` on.
GraphEvolution RemplirGraphEvolution(const RapportLiens &rapport, const TBacklink_syntheseEvo &historique, int premier,
                                     CourbeLiens courbe);

// A bar for each site, of so many backlinks; none for `TBacklink_synthese::Rien`.
TGraphique RemplirGraphMoyenne(const RapportLiens &rapport, const QList<qint64> &liens);

// A bar for each site, of one measure.
TGraphique RemplirGraphIndicateur(const RapportLiens &rapport, const TBacklink_Qualite &qualite, ModeLiens mode,
                                  const MesureLiens &mesure);
