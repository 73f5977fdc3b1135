#include "workbench/ouvrirAdresse.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "runtime/TGestionnaireLogKRVV4.h"

#include <QDesktopServices>
#include <QUrl>

QString adressePage(const QString &reglage)
{
    try {
        return Reglages::machine().lire(reglage);
    } catch (const Erreur &erreur) {
        writeLog("adressePage -> Except " + erreur.texte());
        return {};
    }
}

void ouvrirAdresse(const QString &adresse)
{
    const QUrl url(adresse);
    if (url.scheme() == "http" || url.scheme() == "https")
        QDesktopServices::openUrl(url);
}
