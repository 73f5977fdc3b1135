#include "UExport/TInterf.h"
#include "platform/Reglages.h"
#include "platform/Textes.h"
#include "platform/pannes.h"
#include "runtime/TGestionnaireLogKRVV4.h"

#include <QGuiApplication>

int main(int argc, char **argv)
{
    // The task server shows stderr as the cause of a failure: Qt's remarks on fonts and pictures go to the log.
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext &, const QString &texte) { writeLog(texte); });
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QString argument = QString::fromLocal8Bit(argc == 2 ? argv[1] : "");
    QGuiApplication application(argc, argv);
    noterPannes();
    choisirLangue(Reglages::utilisateur().lire("lng", "fr-FR"));
    return TInterf::Initialisation(argument);
}
