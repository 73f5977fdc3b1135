#include "results/positions/PositionsTrouvees.h"

#include "projects/chargement.h"

PositionsTrouvees::Ptr PositionsTrouvees::charger(SourceRequetes &base, int idProjet, int idRapport)
{
    TdatasetOR dataset;
    ChargerPositions(base, {.projet = idProjet, .rapport = idRapport}, dataset);
    if (dataset.positions.isEmpty()) // compared with a deleted report, every position would be new
        exigerRapport(base, {.projet = idProjet, .rapport = idRapport});
    return std::make_shared<PositionsTrouvees>(
        PositionsTrouvees{dataset.positions, RequetesEchouees(base, idProjet, idRapport)});
}
