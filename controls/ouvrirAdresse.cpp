#include "controls/ouvrirAdresse.h"

#include <QDesktopServices>
#include <QRegularExpression>
#include <QUrl>

void ouvrirAdresse(const QString &adresse)
{
    const QUrl url(adresse);
    if (url.scheme() == "http" || url.scheme() == "https")
        QDesktopServices::openUrl(url);
}

QString sansLiensVides(QString html)
{
    static const QRegularExpression phrase(R"((<br ?/?>)*[^<>.]*<a href="">[^<]*</a>[^<>.]*\.?)");
    return html.remove(phrase);
}
