#pragma once

#include "runtime/web/RequeteWeb.h"

#include <QNetworkCookie>
#include <QNetworkCookieJar>

// The cookies of a Google sign-in. The browser fills it; the task server reads it back from its text, which is a
// secret. A domain with a leading dot takes the hosts below it too.
class TGCGestionaireCookie : private QNetworkCookieJar
{
public:
    // "nbCookie=" and the count, then a line for each.
    QString versTexte() const;
    void depuisTexte(const QString &texte);

    // Takes the "Set-Cookie" lines that a page at this address may set.
    void analyserHeader(const QString &adresse, const decltype(ReponseWeb::entetes) &entetes);
    // What a request to this address carries; empty when no cookie is for it.
    QByteArray enteteCookie(const QString &adresse) const;

    void ajouter(const QNetworkCookie &cookie) { insertCookie(cookie); }
    void retirer(const QNetworkCookie &cookie) { deleteCookie(cookie); }
    // Those that have expired get this date, and are sent again.
    void prolonger(const QDateTime &echeance);

    QList<QNetworkCookie> cookies() const { return allCookies(); }
    // Holds "SID" and "HSID" of one domain.
    bool connecte() const;
};
