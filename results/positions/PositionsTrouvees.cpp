#include "results/positions/PositionsTrouvees.h"

#include "projects/chargement.h"

PositionsTrouvees::Ptr PositionsTrouvees::charger(SourceRequetes &base, int idProjet, int idRapport)
{
    TdatasetOR dataset;
    ChargerPositions(base, {.projet = idProjet, .rapport = idRapport}, dataset);
    return std::make_shared<PositionsTrouvees>(
        PositionsTrouvees{dataset.positions, RequetesEchouees(base, idProjet, idRapport)});
}
