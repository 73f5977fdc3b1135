#pragma once

#include "runtime/web/RequeteWeb.h"

#include <QUrl>
#include <QVariant>

#include <functional>

class QNetworkCookie;
class QWidget;

// What the browser's plugin gives for signing in to a site: a view that runs scripts and takes keys. Its profile is
// its own, lives in memory and goes with it. Only http and https load, and nothing is downloaded.
class SessionWeb
{
public:
    virtual ~SessionWeb() = default;

    virtual QWidget *vue() = 0; // stays the session's: end the session before the view's parent
    virtual void charger(const QUrl &adresse) = 0;
    // Runs apart from the page's own scripts. `suite` gets the value, an invalid one after a failure.
    virtual void executer(const QString &script, std::function<void(const QVariant &)> suite) = 0;

    // None is called once the session ends.
    std::function<void(const QUrl &adresse)> adresseChangee;
    std::function<void(const QUrl &adresse, const QString &erreur)> chargee; // a status from 400 on is an error
    std::function<void(const QNetworkCookie &)> cookieAjoute, cookieRetire;
    std::function<void(const QString &source, const QString &texte)> console;
};

// The proxy holds for the whole program's browser while the session lives: one session at a time.
extern "C" Q_DECL_EXPORT SessionWeb *creerSessionWeb(const ParametresProxy &proxy);
