#pragma once

#include "results/positions/TGAPPerformance.h"

using TGAPRapportMC = TGAPRapportPerf<TGAPUnePerf>;

// One keyword: a row for each page that an engine ranks for it. The measures are those of engine and keyword.
// Against a compared report both popups show "-" for a figure's missing change, and for that of a new position.
struct DetailMotCle
{
    struct Ligne
    {
        int idor = -1;
        QString moteur, page;
        RangCompare position;
        ValeurComparee visites, tauxConversion, chiffreAffaires;
    };
    QList<Ligne> lignes;
    bool avecAnalytics = false; // the period was retrieved, with visits or without
};

// The keywords of one site.
class TGAPPerformanceMC : public TGAPPerformance
{
public:
    TGAPPerformanceMC(SourceRequetes &base, const RapportPositions &rapport, const ChoixPerformance &choix);

    // Both have a row for every keyword of the dataset, in its order.
    const TGAPRapportMC &actuel() const { return m_rapports.first(); }
    const TGAPRapportMC *precedent() const { return compare() ? &m_rapports.last() : nullptr; }
    // The highest score first.
    QList<LignePerformance> tableau() const;
    DetailMotCle detailMotCle(SourceRequetes &base, int idMc) const;

private:
    TGAPRapportMC calculer(SourceRequetes &base, const Releve &releve, int &potentielMaximum) const;

    QList<TGAPRapportMC> m_rapports;
};
