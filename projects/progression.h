#pragma once

#include "projects/constantes.h"

// Whole percentages, cut and never rounded; 0 of 0 is 0.
inline int pourcentage(qint64 fait, qint64 total)
{
    return total > 0 ? int(fait * 100 / total) : 0;
}

// A site audit that takes its PageRanks: the last 16 percent of the run.
inline int progressionPageRanks(qint64 fait, qint64 total)
{
    return 84 + int(fait * 16 / std::max<qint64>(total, 1));
}

// A backlink run has three parts of equal weight: requests, linking pages, PageRanks.
int progressionNoto(const QString &etape, int requetes, int pages, int pageRanks);
