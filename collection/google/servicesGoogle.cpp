#include "collection/google/servicesGoogle.h"

#include "runtime/reglageMachine.h"

#include <QUrl>

static QString service(const char *reglage, const char *defaut)
{
    QString reglee = reglageMachine(reglage).trimmed();
    while (reglee.endsWith(u'/'))
        reglee.chop(1);
    return reglee.isEmpty() ? defaut : reglee;
}

QString adresseComptesGoogle(const QString &chemin)
{
    return service("URLGOOGLECOMPTES", "https://accounts.google.com") + chemin;
}

QString adresseApiGoogle(const QString &chemin)
{
    return service("URLGOOGLEAPI", "https://www.googleapis.com") + chemin;
}

QString adresseSiteGoogle(const QString &chemin)
{
    return service("URLGOOGLE", "https://www.google.com") + chemin;
}

bool estSousAdresse(const QString &adresse, const QString &service)
{
    const QUrl url = QUrl(adresse).adjusted(QUrl::NormalizePathSegments), racine(service);
    const int port = racine.scheme() == "https" ? 443 : 80;
    const QString dossier = racine.path() + (racine.path().endsWith(u'/') ? "" : "/");
    return url.scheme() == racine.scheme() && url.host() == racine.host() && url.port(port) == racine.port(port) &&
           QString(url.path() + '/').startsWith(dossier);
}
