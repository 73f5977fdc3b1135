#include "tests/world/Monde.h"
#include "workbench/setup/embrouillage.h"

// The web tools: competitors and keywords for the site that "b" names, each letter as three digits.

static QByteArray lireChiffres(const QByteArray &chiffres)
{
    QByteArray texte;
    for (qsizetype i = 0; i + 3 <= chiffres.size(); i += 3)
        texte += char(chiffres.mid(i, 3).toInt() - i / 3 - 1);
    return texte;
}

static QByteArray deuxOctets(int un, int deux)
{
    return QByteArray(1, char(un)) + char(deux);
}

static QByteArray nombre(qsizetype valeur)
{
    return deuxOctets(int(valeur / 255), int(valeur % 255));
}

static Reponse repondre(const Monde &monde, const QByteArrayList &textes)
{
    static constexpr uchar a = 37, b = 201;
    Reponse reponse{.type = "application/octet-stream", .delai = monde.regles.lenteur};
    if (monde.regles.erreur) {
        reponse.statut = monde.regles.erreur;
        return reponse;
    }
    reponse.corps = deuxOctets(a, b) + nombre(textes.size());
    for (const QByteArray &texte : textes)
        reponse.corps += nombre(texte.size()) + CleWebtools(a, b).embrouiller(texte);
    return reponse;
}

void servirWebtools(Monde &monde)
{
    monde.ajouter("/webtools/Liaison/KRV4/webtools/bench_conc.php", [&monde](const Demande &) {
        return repondre(monde, {"http://www.concurrent-un.fr", "http://www.concurrent-deux.fr",
                                "http://www.concurrent-trois.fr", "http://www.concurrent-quatre.fr"});
    });
    monde.ajouter("/webtools/Liaison/KRV4/webtools/kw_url.php", [&monde](const Demande &demande) {
        const QByteArray site = lireChiffres(demande.champ("b"));
        return repondre(monde, {"\xe9t\xe9 " + site.mid(site.lastIndexOf('/') + 1), "atelier", "cours"});
    });
}
