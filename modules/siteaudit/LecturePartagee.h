#pragma once

#include "results/site/RapportSite.h"

#include <memory>
#include <mutex>

// What several sub-views show of one report: the first job that needs it reads it, the others wait for that one.
// Copies share it, so a job takes one along.
template<class Resultat>
class LecturePartagee
{
public:
    using Lire = Resultat (*)(SourceRequetes &, const RapportSite &);

    explicit LecturePartagee(Lire lire) : m_lire(lire) {}

    Resultat operator()(SourceRequetes &base, const std::shared_ptr<const RapportSite> &rapport) const
    {
        const std::lock_guard garde(m_etat->verrou);
        if (m_etat->rapport != rapport) {
            m_etat->resultat = m_lire(base, *rapport);
            m_etat->rapport = rapport;
        }
        return m_etat->resultat;
    }

private:
    struct Etat
    {
        std::mutex verrou;
        std::shared_ptr<const RapportSite> rapport;
        Resultat resultat;
    };

    Lire m_lire;
    std::shared_ptr<Etat> m_etat = std::make_shared<Etat>();
};
