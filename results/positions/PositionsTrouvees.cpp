/*
 * Gathers the positions, the failed requests and the site ids of one report into a single object
 * that its holders share and can't change.
 */
#include "results/positions/PositionsTrouvees.h"

#include "projects/chargement.h"
#include "querystores/SQL_communs.h"

PositionsTrouvees::Ptr PositionsTrouvees::charger(SourceRequetes &base, int idProjet, int idRapport)
{
    TdatasetOR dataset;
    ChargerPositions(base, {.projet = idProjet, .rapport = idRapport}, dataset);
    // Only an empty result needs this check: a report that gave positions is there.
    if (dataset.positions.isEmpty()) // compared with a deleted report, every position would be new
        exigerRapport(base, {.projet = idProjet, .rapport = idRapport});
    QSet<int> sites;
    const Valeurs rapport = Valeurs().entier("IDPROJ", idProjet).entier("IDRAP", idRapport);
    for (TZeltoQuery site = base.Open(SQL_communs::sites_rapport, rapport); site.suivante();)
        sites << int(site.entier("id"));
    return std::make_shared<PositionsTrouvees>(
        PositionsTrouvees{dataset.positions, RequetesEchouees(base, idProjet, idRapport), sites});
}
