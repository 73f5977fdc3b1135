#pragma once

#include "results/positions/TGAPPerformance.h"

struct TGAPUnePerfSite : TGAPUnePerf
{
    QString url;     // the page, as pageDuSite gives it
    QString adresse; // one that opens it
};

// The pages that are ranked or visited, the highest potential first.
struct TGAPRapportSite : TGAPRapportPerf<TGAPUnePerfSite>
{
    QHash<QString, int> places;

    const TGAPUnePerfSite *pageParUrl(const QString &page) const;
};

// One page: a row for each engine and keyword that ranks it, then for those that only did in the compared report.
struct DetailPage
{
    struct Ligne
    {
        int idor = -1, idmc = -1;
        QString moteur, motCle;
        RangCompare position;
        ValeurComparee score, visites;
    };
    QList<Ligne> lignes;
    bool avecAnalytics = false; // a row has visits
};

// The pages of one site.
class TGAPPerformanceSite : public TGAPPerformance
{
public:
    TGAPPerformanceSite(SourceRequetes &base, const RapportPositions &rapport, const ChoixPerformance &choix);

    const TGAPRapportSite &actuel() const { return m_rapports.first(); }
    const TGAPRapportSite *precedent() const { return compare() ? &m_rapports.last() : nullptr; }
    QList<LignePerformance> tableau() const;
    DetailPage detailPage(SourceRequetes &base, const QString &page) const;

private:
    TGAPRapportSite calculer(SourceRequetes &base, const Releve &releve) const;

    QList<TGAPRapportSite> m_rapports;
};
