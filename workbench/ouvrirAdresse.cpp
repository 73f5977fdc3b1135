#include "workbench/ouvrirAdresse.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "runtime/TGestionnaireLogKRVV4.h"

QString adressePage(const QString &reglage)
{
    try {
        return Reglages::machine().lire(reglage);
    } catch (const Erreur &erreur) {
        writeLog("adressePage -> Except " + erreur.texte());
        return {};
    }
}
