#pragma once

#include <chrono>

// Workers count their waits on a clock that nobody sets.
using Horloge = std::chrono::steady_clock;
using Instant = Horloge::time_point;
inline constexpr Instant JAMAIS = Instant::max();

// Sleeps until then, or until the calling thread is interrupted.
void patienterJusqua(Instant fin);

// The earliest of several instants that are still to come.
class ProchainReveil
{
public:
    explicit ProchainReveil(Instant maintenant = Horloge::now()) : m_maintenant(maintenant) {}
    void auPlusTard(Instant instant)
    {
        if (instant > m_maintenant && instant < m_instant)
            m_instant = instant;
    }
    Instant instant() const { return m_instant; }
    Instant maintenant() const { return m_maintenant; }

private:
    Instant m_maintenant, m_instant = JAMAIS;
};
