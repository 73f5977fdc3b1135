#include "projects/progression.h"

int progressionNoto(const QString &etape, int requetes, int pages, int pageRanks)
{
    if (etape == Etape::OR || etape == Etape::IN || etape == Etape::FI || etape == Etape::FAVOR)
        return requetes / 3;
    if (etape == Etape::WCA || etape == Etape::WPR || etape == Etape::WCR)
        return (pages + 100) / 3;
    return (pageRanks + 200) / 3;
}
