#include "querystores/magasins.h"

#include "platform/Erreur.h"
#include "runtime/chiffrement.h"

#include <QHash>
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

static QMutex verrouMotDePasse;
static QString motDePasse; // enciphered

void RemplacerMotDePasse(const QString &nouveau)
{
    const QString texte = chiffre().ChiffrerTexte(nouveau);
    QMutexLocker verrou(&verrouMotDePasse);
    motDePasse = texte;
}

RefEnonce::operator Enonce() const
{
    if (numero == 152 && qstrcmp(magasin, "communs") == 0) {
        QMutexLocker verrou(&verrouMotDePasse);
        return {"SQL_communs", numero, chiffre().DechiffrerTexte(motDePasse)};
    }
    const auto avant = [](const EnonceRange &e, const RefEnonce &cherche) {
        const int ordre = qstrcmp(e.magasin, cherche.magasin);
        return ordre < 0 || (ordre == 0 && e.numero < cherche.numero);
    };
    const auto *e = std::lower_bound(std::begin(ENONCES), std::end(ENONCES), *this, avant);
    if (e == std::end(ENONCES) || e->numero != numero || qstrcmp(e->magasin, magasin) != 0)
        throw Erreur(QString("SQL_%1 %2 : énoncé absent").arg(magasin).arg(numero));
    // Workers run the same few statements at every page: deciphering them once is enough.
    static thread_local QHash<const EnonceRange *, Enonce> connus;
    auto connu = connus.constFind(e);
    if (connu == connus.constEnd())
        connu = connus.insert(
            e, {QString("SQL_") + magasin, numero, chiffre().DechiffrerTexte(QLatin1String(e->sql)), e->emplacements});
    return *connu;
}
