#pragma once

#include "results/leaders/RapportLeaders.h"

// A result scores the weight of its rank, times those of its engine and its keyword. Nothing is written, so screens
// and exports may score one report at the same time.

// The results that count; -1 takes all.
struct FiltreLeaders
{
    int moteur = -1, motCle = -1, groupeMC = -1;
};

// The first hundred of a report of the analysis, best first. Throws when that report is gone.
QList<TIndleader> calculerScoresLeaders(SourceRequetes &base, const RapportLeaders &rapport, int idRapport,
                                        const FiltreLeaders &filtre);

// Whether results that would count are missing in one of these reports of the analysis.
bool avecRequetesEchouees(SourceRequetes &base, const RapportLeaders &rapport, const QList<qint64> &idRapports,
                          const FiltreLeaders &filtre);

struct PageNotee
{
    QString adresse;
    double score;
};
// The pages of some leaders in the loaded report, best first.
QHash<int, QList<PageNotee>> noterPages(SourceRequetes &base, const RapportLeaders &rapport, const QList<int> &leaders,
                                        const FiltreLeaders &filtre);
