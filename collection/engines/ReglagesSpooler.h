#pragma once

#include "collection/Collecteur.h"

struct ReglagesSpooler : PassesCollecteur
{
    int maxEnVol = 10; // SPOOL_MAX_NB_PROCESS_CUSTOM
    QString urlVJX;    // the relay; empty: no query credits

    // Milliseconds. Tests shorten them.
    int relanceMin = 3'000, relanceMax = 10'000;
    int ecart = 3'600'000;
    int temoin = 60'000; // between two answers to a family's control keyword
    int silence = 30'000;
};
