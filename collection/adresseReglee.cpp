#include "collection/adresseReglee.h"

#include "runtime/reglageMachine.h"

QString adresseReglee(const QString &reglage, const QString &defaut)
{
    QString reglee = reglageMachine(reglage);
    while (reglee.endsWith(u'/'))
        reglee.chop(1);
    return reglee.isEmpty() ? defaut : reglee;
}
