#include "taskserver/queue/programmes.h"

#include "querystores/SQL_vjx.h"

int VJX_CompterProgrammes(SourceRequetes &base, const QDateTime &finPeriode)
{
    int credits = 0;
    for (TZeltoQuery somme = base.Open(SQL_vjx::credits_des_executions, Valeurs().date("DATE", finPeriode));
         somme.suivante();)
        credits += int(somme.entier(0));
    for (TZeltoQuery somme = base.Open(SQL_vjx::credits_des_taches); somme.suivante();)
        credits += int(somme.entier(0));
    return credits;
}
