#pragma once

#include "charts/TGraphique.h"

// Charts as the suite's screens fill them, with made-up figures that never change.
struct ExempleGraphique
{
    QString nom;
    TGraphique graphique;
};
QList<ExempleGraphique> exemplesGraphiques();
