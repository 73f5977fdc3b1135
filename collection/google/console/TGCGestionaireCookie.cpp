#include "collection/google/console/TGCGestionaireCookie.h"

#include <QDateTime>
#include <QTimeZone>
#include <QUrl>

// An expiry is written as days since this moment; 0 is none.
static const QDateTime ORIGINE(QDate(1899, 12, 30), QTime(0, 0), QTimeZone::utc());
static constexpr double JOUR = 86'400;

// Names and values are bytes: Latin-1 gives each of them back.
static QString ligneDe(const QNetworkCookie &cookie)
{
    const double jours = cookie.isSessionCookie() ? 0 : ORIGINE.secsTo(cookie.expirationDate()) / JOUR;
    return "Name=" + QString::fromLatin1(cookie.name()) + ";Value=" + QString::fromLatin1(cookie.value()) +
           ";Domain=" + cookie.domain() + ";Path=" + cookie.path() + ";Expires=" + QString::number(jours, 'g', 15) +
           (cookie.isSecure() ? ";Secure" : "") + (cookie.isHttpOnly() ? ";HttpOnly" : "");
}

static QNetworkCookie cookieDe(const QString &ligne)
{
    QHash<QString, QString> champs;
    for (const QString &champ : ligne.split(u';'))
        champs.insert(champ.section(u'=', 0, 0), champ.section(u'=', 1));
    QNetworkCookie cookie(champs["Name"].toLatin1(), champs["Value"].toLatin1());
    cookie.setDomain(champs["Domain"]);
    cookie.setPath(champs["Path"]);
    if (const double jours = champs["Expires"].toDouble(); jours > 0)
        cookie.setExpirationDate(ORIGINE.addSecs(qRound64(jours * JOUR)));
    cookie.setSecure(champs.contains("Secure"));
    cookie.setHttpOnly(champs.contains("HttpOnly"));
    return cookie;
}

QString TGCGestionaireCookie::versTexte() const
{
    QStringList lignes;
    for (const QNetworkCookie &cookie : allCookies())
        lignes.append(ligneDe(cookie));
    lignes.sort(); // a cookie that is set again as it was changes nothing
    lignes.prepend("nbCookie=" + QString::number(lignes.size()));
    return lignes.join("\r\n");
}

void TGCGestionaireCookie::depuisTexte(const QString &texte)
{
    QList<QNetworkCookie> lus;
    for (const QString &ligne : texte.split("\r\n"))
        if (const QNetworkCookie cookie = cookieDe(ligne); !cookie.name().isEmpty() && !cookie.domain().isEmpty())
            lus.append(cookie);
    setAllCookies(lus);
}

void TGCGestionaireCookie::analyserHeader(const QString &adresse, const decltype(ReponseWeb::entetes) &entetes)
{
    for (const auto &[nom, valeur] : entetes)
        if (nom.compare("Set-Cookie", Qt::CaseInsensitive) == 0)
            setCookiesFromUrl(QNetworkCookie::parseCookies(valeur), QUrl(adresse));
}

QByteArray TGCGestionaireCookie::enteteCookie(const QString &adresse) const
{
    QByteArrayList paires;
    for (const QNetworkCookie &cookie : cookiesForUrl(QUrl(adresse)))
        paires.append(cookie.name() + '=' + cookie.value());
    return paires.join("; ");
}

void TGCGestionaireCookie::prolonger(const QDateTime &echeance)
{
    QList<QNetworkCookie> tous = allCookies();
    for (QNetworkCookie &cookie : tous)
        if (!cookie.isSessionCookie() && cookie.expirationDate() <= QDateTime::currentDateTimeUtc())
            cookie.setExpirationDate(echeance);
    setAllCookies(tous);
}

bool TGCGestionaireCookie::connecte() const
{
    QHash<QByteArray, QSet<QString>> domaines;
    for (const QNetworkCookie &cookie : allCookies())
        domaines[cookie.name()].insert(cookie.domain());
    return domaines.value("SID").intersects(domaines.value("HSID"));
}
