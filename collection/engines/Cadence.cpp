#include "collection/engines/Cadence.h"

int Cadence::refusee(Instant depart, Instant maintenant)
{
    if (m_refus == 0 || depart >= m_dernierRefus) {
        ++m_refus;
        m_dernierRefus = maintenant;
    }
    return m_refus;
}
