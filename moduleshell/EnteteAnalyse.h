#pragma once

#include "projects/TInfoProfil.h"

// What the header shows of an analysis. A job reads it.
struct EnteteAnalyse
{
    static EnteteAnalyse lire(SourceRequetes &base, const IdsRapport &ids, Genre genre);

    TInfoProfil profil;
    int progression = 100; // of the newest report
    QString etape;         // its step, while it is being collected
};
