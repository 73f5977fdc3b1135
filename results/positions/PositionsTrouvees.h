#pragma once

#include "querystores/TdatasetOR.h"
#include "results/positions/RequetesEchouees.h"

#include <memory>

// Every position that one report found, the best first.
struct PositionsTrouvees
{
    using Ptr = std::shared_ptr<const PositionsTrouvees>;

    QList<TindPos> positions;
    RequetesEchouees echecs;
    QSet<int> sites; // ids of those that it follows

    // Throws when the report is gone.
    static Ptr charger(SourceRequetes &base, int idProjet, int idRapport);
};
