#pragma once

#include "collection/temps.h"

// When the next page may be asked of a family of engines, or of the relay: single pages, evenly spread, with a longer
// wait where an answer calls for one. It has no clock of its own; each call names the instant.
class Cadence
{
public:
    Instant prochaine() const { return m_prochaine; }
    // A page leaves; the next one does so `ecart` later at the earliest.
    void envoyee(Instant maintenant, std::chrono::milliseconds ecart) { attendre(maintenant + ecart); }
    void attendre(Instant jusqua) { m_prochaine = std::max(m_prochaine, jusqua); }

    // A page that left at `depart` was refused for the moment. Tells how many times in a row that makes: pages that
    // were under way together count once.
    int refusee(Instant depart, Instant maintenant);
    void servie() { m_refus = 0; }

private:
    Instant m_prochaine, m_dernierRefus;
    int m_refus = 0;
};
