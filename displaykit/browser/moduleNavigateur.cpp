#include "displaykit/browser/moduleNavigateur.h"

#include "runtime/TGestionnaireLogKRVV4.h"

#include <QCoreApplication>
#include <QFile>
#include <QLibrary>

// It lies beside the programs; the developers' tools are one folder further down.
static QString cheminDuModule()
{
    for (const char *dossier : {"/plugins/", "/../plugins/"})
        if (const QString chemin = QCoreApplication::applicationDirPath() + dossier + "libnavigateur.so";
            QFile::exists(chemin))
            return chemin;
    return {};
}

bool navigateurInstalle()
{
    return !cheminDuModule().isEmpty();
}

QFunctionPointer fonctionDuNavigateur(const char *nom)
{
    QLibrary module(cheminDuModule());
    const QFunctionPointer fonction = module.resolve(nom);
    if (!fonction)
        writeLog("Navigateur -> " + (navigateurInstalle() ? module.errorString() : "libnavigateur.so absent"));
    return fonction;
}
