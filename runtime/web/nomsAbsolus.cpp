#include "runtime/web/nomsAbsolus.h"

#include <QDateTime>
#include <QFileInfo>
#include <QHostAddress>
#include <QMutex>

#include <curl/curl.h>

#include <memory>

QSet<QByteArray> lireHosts(const QByteArray &texte)
{
    QSet<QByteArray> noms;
    for (const QByteArray &ligne : texte.toLower().split('\n'))
        for (const QByteArray &mot : ligne.split('#').first().simplified().split(' '))
            noms.insert(mot);
    return noms;
}

// Lists that bar advertising have a hundred thousand lines.
static bool estDansHosts(const QByteArray &nom)
{
    static QMutex verrou;
    static QDateTime lu;
    static QSet<QByteArray> noms;
    const QMutexLocker garde(&verrou);
    QFile hosts("/etc/hosts");
    if (const QDateTime date = QFileInfo(hosts).lastModified(); date != lu && hosts.open(QFile::ReadOnly)) {
        lu = date;
        noms = lireHosts(hosts.readAll());
    }
    return noms.contains(nom);
}

QByteArray nomAbsolu(const QByteArray &adresseWeb)
{
    const std::unique_ptr<CURLU, void (*)(CURLU *)> url(curl_url(), curl_url_cleanup);
    char *lu = nullptr;
    curl_url_set(url.get(), CURLUPART_URL, adresseWeb.constData(), CURLU_GUESS_SCHEME);
    curl_url_get(url.get(), CURLUPART_HOST, &lu, 0);
    const QByteArray hote = QByteArray(lu).toLower();
    curl_free(lu);
    const bool nom = hote.contains('.') && !hote.endsWith('.') && !hote.endsWith(".localhost") &&
                     !hote.startsWith('[') && QHostAddress(QString::fromUtf8(hote)).isNull();
    return nom && !estDansHosts(hote) ? hote + '.' : QByteArray();
}
