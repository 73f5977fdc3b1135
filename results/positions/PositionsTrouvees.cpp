#include "results/positions/PositionsTrouvees.h"

#include "projects/chargement.h"
#include "results/positions/TEvoPos.h"

PositionsTrouvees::Ptr PositionsTrouvees::charger(SourceRequetes &base, int idProjet, int idRapport)
{
    TdatasetOR dataset;
    ChargerPositions(base, {.projet = idProjet, .rapport = idRapport}, dataset);
    if (dataset.positions.isEmpty()) // compared with a deleted report, every position would be new
        trouverRapport(base, idProjet, idRapport);
    return std::make_shared<PositionsTrouvees>(
        PositionsTrouvees{dataset.positions, RequetesEchouees(base, idProjet, idRapport)});
}
