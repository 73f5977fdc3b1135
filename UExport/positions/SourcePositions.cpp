#include "UExport/positions/SourcePositions.h"

#include "UExport/frame/Fragment.h"

SourcePositions::SourcePositions(SourceRequetes &base, const IdsRapport &ids)
    : m_rapport(RapportPositions::charger(base, ids, true, {}))
{
    if (const TindUrl *site = sitePrincipal(m_rapport->dataset))
        m_principal = *site;
}

TdatasetOR SourcePositions::dataset(bool tousSites) const
{
    TdatasetOR dataset = m_rapport->dataset;
    dataset.urls.removeIf([&](const TindUrl &site) { return !montre(site.id, tousSites); });
    return dataset;
}

QString SourcePositions::date() const
{
    return DateCourteExport(m_rapport->comparables.date);
}

const TTabPositionnement_Score &SourcePositions::scores(SourceRequetes &base)
{
    if (!m_scores) {
        TTabPositionnement_Score scores = ChargerRapportsScores(base, m_rapport->ids);
        scores.removeIf([&](const TTabPos_Ind_Score &score) { return score.idRapport > m_rapport->ids.rapport; });
        ChargerScoresVisibilite(base, m_rapport->ids, {}, m_rapport->dataset, scores);
        m_scores = scores;
    }
    return *m_scores;
}

const TGAPPerformanceGlobal &SourcePositions::performance(SourceRequetes &base)
{
    if (!m_performance)
        m_performance.emplace(base, *m_rapport, m_rapport->comparables.semainesDepuisPrecedent(), scores(base));
    return *m_performance;
}
