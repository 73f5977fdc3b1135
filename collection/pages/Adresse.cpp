#include "collection/pages/Adresse.h"

#include "collection/pages/liens.h"
#include "runtime/text/ecritureAdresse.h"

#include <QUrl>

// "?a=1&sid=2&b=3" and "/page;sid=2"
static void retirerSession(QString &chemin, QStringView variable)
{
    const QString cherche = adresseStockee(variable.toString()) + u'=';
    for (qsizetype debut = 1; (debut = chemin.indexOf(cherche, debut, Qt::CaseInsensitive)) > 0;) {
        const QChar avant = chemin[debut - 1];
        const qsizetype requete = chemin.indexOf(u'?');
        const bool enRequete = requete >= 0 && requete < debut;
        if (avant != u';' && debut != requete + 1 && !(enRequete && avant == u'&')) {
            ++debut;
            continue;
        }
        qsizetype fin = debut;
        while (fin < chemin.size() && !QStringView(enRequete ? u"&;" : u";/?").contains(chemin[fin]))
            ++fin;
        if (avant == u'?')
            chemin.remove(debut, fin + 1 - debut);
        else
            chemin.remove(debut - 1, fin + 1 - debut);
    }
}

static bool lireAutorite(QStringView autorite, Adresse &adresse)
{
    autorite = autorite.mid(autorite.lastIndexOf(u'@') + 1);
    if (const qsizetype p = autorite.lastIndexOf(u':'); p > autorite.lastIndexOf(u']')) {
        if (p + 1 < autorite.size() && (adresse.port = autorite.mid(p + 1).toUShort()) == 0)
            return false;
        autorite.truncate(p);
    }
    while (autorite.endsWith(u'.')) // copied behind a site
        autorite.chop(1);
    if (adresse.port == (adresse.https ? 443 : 80))
        adresse.port = 0;
    adresse.hote = autorite.toString().toLower();
    const auto simple = [](QChar c) {
        return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || QStringView(u"-._~").contains(c);
    };
    if (!std::ranges::all_of(std::as_const(adresse.hote), simple)) {
        // Accents, escapes or IPv6. A host that can't be one stays, and will be a dead link.
        const QUrl url("http://" + adresse.hote);
        adresse.hote = url.isValid() ? url.authority(QUrl::FullyEncoded) : adresseStockee(adresse.hote);
    }
    return !adresse.hote.isEmpty();
}

std::optional<Adresse> Adresse::lire(QStringView absolue, QStringView variableDeSession)
{
    Adresse adresse;
    adresse.https = absolue.startsWith(u"https://", Qt::CaseInsensitive);
    if (!adresse.https && !absolue.startsWith(u"http://", Qt::CaseInsensitive))
        return {};
    QStringView reste = absolue.mid(adresse.https ? 8 : 7);
    if (const qsizetype fragment = reste.indexOf(u'#'); fragment >= 0)
        reste.truncate(fragment);
    const qsizetype finHote =
        std::ranges::find_if(reste, [](QChar c) { return c == u'/' || c == u'?'; }) - reste.begin();
    if (!lireAutorite(reste.left(finHote), adresse))
        return {};

    QString &chemin = adresse.chemin = adresseStockee(reste.mid(finHote).toString());
    if (!chemin.startsWith(u'/'))
        chemin.prepend(u'/');
    if (chemin.contains(u"/.")) // also dots that were written "%2E"
        chemin = resoudreLien(adresse.texte(), {}).mid(adresse.origine().size());
    if (!variableDeSession.isEmpty())
        retirerSession(chemin, variableDeSession);
    if (chemin.indexOf(u'?') == chemin.size() - 1)
        chemin.chop(1);
    return adresse;
}

QString Adresse::origine() const
{
    return (https ? "https://" : "http://") + hote + (port ? u':' + QString::number(port) : QString());
}
