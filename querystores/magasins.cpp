#include "querystores/magasins.h"

#include "platform/Erreur.h"
#include "runtime/chiffrement.h"

#include <QMutex>

#include <algorithm>

struct EnonceRange // by store and number
{
    const char *magasin;
    int numero;
    const char *emplacements;
    const char *sql;
};
#include "enonces.inc"

static const Chiffre &chiffre()
{
    static const Chiffre cle(phrase(Phrase::Magasins));
    return cle;
}

static Enonce chercher(const char *magasin, int n)
{
    const auto avant = [](const EnonceRange &e, const std::pair<const char *, int> &cle) {
        const int ordre = qstrcmp(e.magasin, cle.first);
        return ordre < 0 || (ordre == 0 && e.numero < cle.second);
    };
    const auto *e = std::lower_bound(std::begin(ENONCES), std::end(ENONCES), std::make_pair(magasin, n), avant);
    if (e == std::end(ENONCES) || e->numero != n || qstrcmp(e->magasin, magasin) != 0)
        throw Erreur(QString("SQL_%1 %2 : énoncé absent").arg(magasin).arg(n));
    return {QString("SQL_") + magasin, n, chiffre().DechiffrerTexte(QLatin1String(e->sql)), e->emplacements};
}

static QMutex verrouMotDePasse;
static QString motDePasse; // enciphered

void RemplacerMotDePasse(const QString &nouveau)
{
    const QString texte = chiffre().ChiffrerTexte(nouveau);
    QMutexLocker verrou(&verrouMotDePasse);
    motDePasse = texte;
}

Enonce get_SQL_communs(int n)
{
    if (n == 152) {
        QMutexLocker verrou(&verrouMotDePasse);
        return {"SQL_communs", n, chiffre().DechiffrerTexte(motDePasse)};
    }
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
Enonce get_SQL_collecte(int n)
{
    return chercher("collecte", n);
}
