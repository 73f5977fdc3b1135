#include "taskserver/queue/programmes.h"

#include "querystores/magasins.h"

int VJX_CompterProgrammes(SourceRequetes &base, const QDateTime &finPeriode)
{
    int credits = 0;
    for (TZeltoQuery somme = base.Open(get_SQL_vjx(11), Valeurs().date("DATE", finPeriode)); somme.suivante();)
        credits += int(somme.entier(0));
    for (TZeltoQuery somme = base.Open(get_SQL_vjx(12)); somme.suivante();)
        credits += int(somme.entier(0));
    return credits;
}
