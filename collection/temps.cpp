#include "collection/temps.h"

#include <QThread>

#include <thread>

void patienterJusqua(Instant fin)
{
    while (Horloge::now() < fin && !QThread::currentThread()->isInterruptionRequested())
        std::this_thread::sleep_until(std::min(fin, Horloge::now() + std::chrono::milliseconds(20)));
}
