#include "controls/ouvrirAdresse.h"

#include <QDesktopServices>
#include <QUrl>

void ouvrirAdresse(const QString &adresse)
{
    const QUrl url(adresse);
    if (url.scheme() == "http" || url.scheme() == "https")
        QDesktopServices::openUrl(url);
}
