#pragma once

#include "results/backlinks/RapportLiens.h"
#include "results/backlinks/mesures.h"

#include <optional>

// The measures of each site of a report, in the three modes, and those of the report before.
class TBacklink_Qualite
{
public:
    TBacklink_Qualite(SourceRequetes &base, const RapportLiens &rapport);

    // None for a report that isn't finished. What was gained and lost is known of sites that the report before covered.
    const std::optional<MesuresLiens> &mesures(ModeLiens mode, int site) const { return m_actuel[int(mode)][site]; }
    bool comparable() const { return m_comparable; }
    // What was gained and lost is known next to a report before.
    bool connait(ModeLiens mode) const { return mode == ModeLiens::Tous || m_comparable; }
    // Rounded as the measure is; none where the report before doesn't know the same of that site.
    std::optional<double> variation(ModeLiens mode, int site, const MesureLiens &mesure) const;

    bool avecLinkJuice(ModeLiens mode) const;
    // A site has both a PageRank and link juice: without, screens show neither.
    bool avecPageRank(ModeLiens mode) const;

private:
    using ParMode = std::array<QList<std::optional<MesuresLiens>>, 3>;
    // `precedent` is the report that it is compared with.
    static ParMode lire(SourceRequetes &base, const RapportLiens &rapport, int idRapport, int precedent);
    bool recoitLinkJuice(ModeLiens mode, int site) const;

    QList<TindUrl> m_sites;
    ParMode m_actuel, m_precedent;
    bool m_comparable = false;
};
