#pragma once

#include "results/positions/TGAPPerformanceGlobal.h"
#include "results/positions/scores.h"
#include "runtime/text/ecritureAdresse.h"

// The report that is exported, with what several of its blocks need: read when the first one asks.
class SourcePositions
{
public:
    SourcePositions(SourceRequetes &base, const IdsRapport &ids);

    const RapportPositions &rapport() const { return *m_rapport; }
    // The project's own site, else the first one.
    const TindUrl &principal() const { return m_principal; }
    QString nomDuPrincipal() const { return adresseLisible(m_principal.url); }
    bool montre(int idUrl, bool tousSites) const { return tousSites || idUrl == m_principal.id; }
    // The report's content, with all its sites or with the main one alone.
    TdatasetOR dataset(bool tousSites) const;
    QString date() const;
    // Where its curves end, and from where their months are counted back: it may be exported late, or again.
    const QDateTime &fin() const { return m_rapport->comparables.date; }

    // Of the finished reports of the analysis, up to this one. Scores that are missing are worked out.
    const TTabPositionnement_Score &scores(SourceRequetes &base);
    // These two sum the traffic back to the report before.
    const TGAPPerformanceGlobal &performance(SourceRequetes &base);
    template<class Performance>
    Performance performanceDuPrincipal(SourceRequetes &base)
    {
        // They are summed from the scores that the database keeps.
        ActualiserCacheScores(base, {m_rapport->ids.projet, m_rapport->ids.profil});
        const TEvoPos &comparables = m_rapport->comparables;
        return {base, *m_rapport, {m_principal.id, comparables.semainesDepuisPrecedent(), comparables.idPrecedent()}};
    }

private:
    RapportPositions::Ptr m_rapport;
    TindUrl m_principal;
    std::optional<TTabPositionnement_Score> m_scores;
    std::optional<TGAPPerformanceGlobal> m_performance;
};
