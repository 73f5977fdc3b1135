#pragma once

#include "charts/TGraphique.h"
#include "querystores/TdatasetOR.h"
#include "querystores/enregistrements.h"
#include "results/positions/TEvoPosGestionGraph.h"
#include "results/positions/TGAPEvoMC.h"
#include "results/positions/TGAPPerformanceGlobal.h"
#include "results/positions/TNbPosGestionGraph.h"
#include "results/positions/tauxPresence.h"

// The charts of rank tracking, for screens and reports. An init routine gives a chart its look once; the other one
// replaces what it shows. Months of 0 or less show the whole time. Paged charts show five curves from the first one on.

inline constexpr int CourbesParPage = 5;

void initGraphTauxCouverture(TGraphique &g);
// The rates are those of CalculerTauxCouverture. Without `zoom` the axis goes to 100 per cent.
void remplirGraphTauxCouverture(TGraphique &g, const TdatasetOR &dataset, const Tgroupe_ListeMC &groupesMC,
                                const QList<int> &taux, TauxPar par, bool zoom);

void initGraphScore(TGraphique &g, bool avecCases);
// `site` shows that site alone; -1 all.
void remplirGraphScoreEvolution(TGraphique &g, const TdatasetOR &dataset, int premier, int site,
                                const TTabPositionnement_Score &scores);

void initGraphRepartitionScore(TGraphique &g);
// An empty second title shows the first site alone.
void remplirGraphRepartitionScore(TGraphique &g, const TTabPositionnement_RepartitionScore &parts,
                                  const QString &titre1, const QString &titre2);

void initGraphEvolutionPositions(TGraphique &g);
// `zoom` gives the first ranks most of the room; `profondeur` is the last rank shown.
void reglerAxesEvolutionPositions(TGraphique &g, const TEvoPosGestionGraph &courbes, int premier, bool zoom,
                                  int profondeur, int nbMois,
                                  const QDateTime &maintenant = QDateTime::currentDateTime());

void initGraphNbPositions(TGraphique &g);
// Over the period that was loaded; the axis names the ranks that were counted.
void remplirGraphNbPositions(TGraphique &g, const TNbPosGestionGraph &nombres, const TdatasetOR &dataset, int premier,
                             const QDateTime &maintenant = QDateTime::currentDateTime());

void initGraphPerformance(TGraphique &g, bool legendeEnBas);
// The score of one site over the last year, and behind it that measure week by week.
void remplirGraphPerformance(TGraphique &g, const TGAPPerformanceGlobal &performance,
                             std::optional<MesureAnalytics> mesure, int idSite,
                             const QDateTime &maintenant = QDateTime::currentDateTime());

void initGraphEvolutionAnalytics(TGraphique &g);
// One position with the weekly visits, conversions or revenue that it brought.
void remplirGraphEvolutionAnalytics(TGraphique &g, const TEvoPosGestionGraph &courbes,
                                    const QList<TGAUneEvoMC> &semaines, MesureAnalytics mesure, int profondeur,
                                    int nbMois, const QDateTime &maintenant = QDateTime::currentDateTime());

// The labels of the axis of ranks.
QList<double> etiquettesPositions(int profondeur);
