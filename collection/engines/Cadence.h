#pragma once

#include "collection/temps.h"

// When the next page may be asked of a family of engines, or of the relay: single pages, evenly spread, with a longer
// wait where an answer calls for one. It has no clock of its own; each call names the instant.
class Cadence
{
public:
    explicit Cadence(std::chrono::milliseconds ecart = {}) : m_ecart(ecart) {}

    Instant prochaine() const { return m_prochaine; }
    void envoyee(Instant maintenant) { attendre(maintenant + m_ecart); }
    void attendre(Instant jusqua) { m_prochaine = std::max(m_prochaine, jusqua); }

    // A page that left at `depart` was refused for the moment. Tells how many times in a row that makes: pages that
    // were under way together count once.
    int refusee(Instant depart, Instant maintenant);
    void servie() { m_refus = 0; }

private:
    std::chrono::milliseconds m_ecart;
    Instant m_prochaine, m_dernierRefus;
    int m_refus = 0;
};
