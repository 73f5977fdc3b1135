#include "results/positions/RequetesEchouees.h"

#include "querystores/SQL_performance.h"

RequetesEchouees::RequetesEchouees(SourceRequetes &base, int idProjet, int idRapport)
{
    TZeltoQuery requete = base.Open(SQL_performance::requetes_echouees,
                                    Valeurs().entier("IDPROJ", idProjet).entiers("RAPPORTS", {idRapport}));
    while (requete.suivante())
        m_requetes.insert({int(requete.entier("idor")), int(requete.entier("idmc"))});
}
