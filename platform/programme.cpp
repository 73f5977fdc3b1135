#include "platform/programme.h"

#include <QCoreApplication>

QString dossierProgramme()
{
    return QCoreApplication::applicationDirPath() + '/';
}
