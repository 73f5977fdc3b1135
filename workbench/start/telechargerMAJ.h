#pragma once

#include "workbench/start/MajEnAttente.h"

#include <atomic>

// How far a download is; another thread may look.
struct AvancementMAJ
{
    std::atomic<qint64> octetsRecus = 0;
    std::atomic<qint64> total = -1; // while the server hasn't told
};

// Fetches an entry's installer from the update service. The file appears only once it is whole and has the entry's sum;
// else an Erreur tells why. It waits, up to `silence` milliseconds without a byte, so it is no call for the main
// thread.
void telechargerMAJ(const MajEnAttente &maj, const QString &fichierCible, AvancementMAJ &avancement,
                    int silence = 20'000);
