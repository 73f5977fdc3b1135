/*
 * Reads the failed requests of several reports in one query, and keeps those of a single report as
 * a set for quick lookups.
 */
#include "results/positions/RequetesEchouees.h"

#include "querystores/SQL_performance.h"

QList<RequeteMotCle> chargerRequetesEchouees(SourceRequetes &base, int idProjet, const QList<int> &rapports)
{
    TZeltoQuery requete =
        base.Open(SQL_performance::requetes_echouees,
                  Valeurs().entier("IDPROJ", idProjet).entiers("RAPPORTS", {rapports.begin(), rapports.end()}));
    QList<RequeteMotCle> echecs;
    while (requete.suivante())
        echecs.append({int(requete.entier("idr")), int(requete.entier("idor")), int(requete.entier("idmc"))});
    return echecs;
}

RequetesEchouees::RequetesEchouees(SourceRequetes &base, int idProjet, int idRapport)
{
    // The report's id can be dropped since only one was asked for; a repeated pair of engine and
    // keyword is kept once.
    for (const RequeteMotCle &echec : chargerRequetesEchouees(base, idProjet, {idRapport}))
        m_requetes.insert({echec.idOr, echec.idMc});
}
