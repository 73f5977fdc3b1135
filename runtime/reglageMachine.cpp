#include "runtime/reglageMachine.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "runtime/TGestionnaireLogKRVV4.h"

QString reglageMachine(const QString &nom)
{
    try {
        return Reglages::machine().lire(nom).trimmed();
    } catch (const Erreur &erreur) {
        writeLog("reglageMachine -> Except " + erreur.texte());
        return {};
    }
}
