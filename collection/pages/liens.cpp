#include "collection/pages/liens.h"

#include "runtime/text/TexteOutils.h"

#include <algorithm>

namespace {

// Each part keeps its mark ("http:", "//a.fr", "?q", "#f"), so an empty one is a missing one.
struct Parties
{
    QStringView schema, autorite, chemin, requete, fragment;
};

qsizetype longueurDuSchema(QStringView adresse)
{
    for (qsizetype i = 0; i < adresse.size(); ++i) {
        const char16_t c = adresse[i].unicode();
        if (c == u':')
            return i > 0 ? i + 1 : 0;
        const bool lettre = (c | 0x20) >= u'a' && (c | 0x20) <= u'z';
        if (!lettre && (i == 0 || !((c >= u'0' && c <= u'9') || c == u'+' || c == u'-' || c == u'.')))
            break;
    }
    return 0;
}

// Takes away what stands from the first such mark on.
QStringView detacher(QStringView &texte, QChar marque, qsizetype depuis = 0)
{
    const qsizetype position = texte.indexOf(marque, depuis);
    const QStringView fin = position < 0 ? QStringView() : texte.mid(position);
    texte.chop(fin.size());
    return fin;
}

Parties decouper(QStringView adresse)
{
    Parties parties;
    parties.fragment = detacher(adresse, u'#');
    parties.requete = detacher(adresse, u'?');
    parties.schema = adresse.left(longueurDuSchema(adresse));
    adresse = adresse.mid(parties.schema.size());
    if (adresse.startsWith(u"//")) {
        parties.chemin = detacher(adresse, u'/', 2);
        parties.autorite = adresse;
    } else {
        parties.chemin = adresse;
    }
    return parties;
}

QString sansPoints(QStringView chemin)
{
    QString resultat;
    while (chemin.startsWith(u"./") || chemin.startsWith(u"../"))
        chemin = chemin.mid(chemin.indexOf(u'/') + 1);
    if (chemin == u"." || chemin == u"..")
        return resultat;
    while (!chemin.isEmpty()) {
        QStringView segment = chemin;
        chemin = detacher(segment, u'/', 1);
        if (segment == u"/..")
            resultat.truncate(std::max<qsizetype>(resultat.lastIndexOf(u'/'), 0));
        if (segment != u"/." && segment != u"/..")
            resultat += segment;
        else if (chemin.isEmpty())
            resultat += u'/';
    }
    return resultat;
}

QString nettoyer(const QString &adresse)
{
    QString propre =
        rogner(adresse).toString().removeIf([](QChar c) { return c == u'\n' || c == u'\r' || c == u'\t'; });
    if (propre.contains(u'\\') && (longueurDuSchema(propre) == 0 || propre.startsWith(u"http", Qt::CaseInsensitive))) {
        const auto fin = std::ranges::find_if(propre, [](QChar c) { return c == u'?' || c == u'#'; });
        std::replace(propre.begin(), fin, QChar(u'\\'), QChar(u'/'));
    }
    return propre;
}

} // namespace

QString resoudreLien(const QString &lien, const QString &base)
{
    const QString lienPropre = nettoyer(lien), basePropre = nettoyer(base);
    const Parties page = decouper(basePropre);
    Parties cible = decouper(lienPropre);
    QString chemin = cible.chemin.toString();
    if (cible.schema.isEmpty()) {
        cible.schema = page.schema;
        if (cible.autorite.isEmpty()) {
            cible.autorite = page.autorite;
            if (chemin.isEmpty()) {
                chemin = page.chemin.toString();
                if (cible.requete.isEmpty())
                    cible.requete = page.requete;
            } else if (!chemin.startsWith(u'/')) {
                const bool racine = page.chemin.isEmpty() && !page.autorite.isEmpty();
                chemin.prepend(racine ? QStringView(u"/") : page.chemin.left(page.chemin.lastIndexOf(u'/') + 1));
            }
        }
    }
    QString resultat = cible.schema.toString();
    return resultat.append(cible.autorite).append(sansPoints(chemin)).append(cible.requete).append(cible.fragment);
}
