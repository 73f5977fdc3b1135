#include "querystores/magasins.h"

#include "platform/Erreur.h"

#include "enonces.inc"

#include <QHash>

static Enonce chercher(const char *magasin, int n)
{
    static const auto table = [] {
        QHash<std::pair<QByteArray, int>, const EnonceRange *> t;
        for (const EnonceRange &e : ENONCES)
            t.insert({e.magasin, e.numero}, &e);
        return t;
    }();
    const EnonceRange *e = table.value({magasin, n});
    if (!e)
        throw Erreur(QString("SQL_%1 %2 : énoncé absent").arg(magasin).arg(n));
    return {QString("SQL_") + magasin, n, QString::fromUtf8(e->sql), e->emplacements};
}

Enonce get_SQL_communs(int n)
{
    return chercher("communs", n);
}
Enonce get_SQL_gestionProjets(int n)
{
    return chercher("gestionProjets", n);
}
Enonce get_SQL_vjx(int n)
{
    return chercher("vjx", n);
}
Enonce get_SQL_exportation(int n)
{
    return chercher("exportation", n);
}
Enonce get_SQL_groupes(int n)
{
    return chercher("groupes", n);
}
Enonce get_SQL_performance(int n)
{
    return chercher("performance", n);
}
Enonce get_SQL_concurrence(int n)
{
    return chercher("concurrence", n);
}
Enonce get_SQL_popularite(int n)
{
    return chercher("popularite", n);
}
Enonce get_SQL_indexation(int n)
{
    return chercher("indexation", n);
}
Enonce get_SQL_analyseSite(int n)
{
    return chercher("analyseSite", n);
}
Enonce get_SQL_backoffice(int n)
{
    return chercher("backoffice", n);
}
Enonce get_SQL_versionBDD(int n)
{
    return chercher("versionBDD", n);
}
Enonce get_SQL_Options(int n)
{
    return chercher("Options", n);
}
