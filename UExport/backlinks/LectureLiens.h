#pragma once

#include "results/backlinks/TBacklink_Qualite.h"
#include "results/backlinks/TBacklink_synthese.h"
#include "results/backlinks/TBacklink_syntheseEvo.h"

// The report that is exported, with what several of its blocks need: read when the first one asks.
class LectureLiens
{
public:
    LectureLiens(SourceRequetes &base, const IdsRapport &ids) : m_rapport(RapportLiens::charger(base, ids)) {}

    const RapportLiens &rapport() const { return *m_rapport; }
    const TBacklink_syntheseEvo &historique(SourceRequetes &base) { return lire(m_historique, base); }
    const TBacklink_Qualite &qualite(SourceRequetes &base) { return lire(m_qualite, base); }
    const TBacklink_synthese &sources(SourceRequetes &base) { return lire(m_sources, base, m_rapport->ids.rapport); }
    // None without a report before.
    const TBacklink_synthese *sourcesPrecedentes(SourceRequetes &base)
    {
        return m_rapport->avecPrecedent() ? &lire(m_sourcesPrecedentes, base, m_rapport->idPrecedent) : nullptr;
    }

private:
    template<class Donnees>
    const Donnees &lire(std::optional<Donnees> &donnees, SourceRequetes &base, auto... suite)
    {
        return donnees ? *donnees : donnees.emplace(base, *m_rapport, suite...);
    }

    RapportLiens::Ptr m_rapport;
    std::optional<TBacklink_syntheseEvo> m_historique;
    std::optional<TBacklink_Qualite> m_qualite;
    std::optional<TBacklink_synthese> m_sources, m_sourcesPrecedentes;
};
