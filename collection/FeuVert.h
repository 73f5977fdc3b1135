#pragma once

#include <QDateTime>

#include <atomic>
#include <chrono>
#include <limits>

// Nothing is asked for any run before the queue has looked at what is due: one that has stood still may have to give
// way to the next. So it is at the start, and whenever the machine has slept.
class FeuVert
{
public:
    // Any thread.
    bool donne() const { return std::abs(ecartHorloges() - m_ecart) < SAUT; }
    // `ecart` is that of the moment of the look.
    void donner(qint64 ecart) { m_ecart = ecart; }

    // Milliseconds between the clock on the wall and the one that stands still while the machine sleeps, and that
    // nobody sets.
    static qint64 ecartHorloges()
    {
        const QDateTime maintenant = QDateTime::currentDateTime();
        const auto duree = std::chrono::steady_clock::now().time_since_epoch();
        return maintenant.toMSecsSinceEpoch() + maintenant.offsetFromUtc() * 1000 -
               std::chrono::duration_cast<std::chrono::milliseconds>(duree).count();
    }
    static constexpr qint64 SAUT = 1000;

private:
    std::atomic<qint64> m_ecart = std::numeric_limits<qint32>::min();
};
