#pragma once

#include "collection/Collecteur.h"

// Times are in milliseconds. Tests shorten them.
struct ReglagesLiens : PassesCollecteur
{
    int attenteMin = 3000, attenteMax = 10'000; // before a source is asked again
    int dureePage = 60'000;                     // of one linking page
};
