#include "controls/TApplicationKorvel.h"
#include "controls/iconeSuite.h"
#include "platform/Reglages.h"
#include "platform/Textes.h"
#include "tools/restore/TFormExecutionRestaurationCompleteDataKRV.h"

// KRV_RESTAURATION ARCHIVE 0 restores the archive; KRV_RESTAURATION x 1 goes back to the copy of the last restore.
int main(int argc, char **argv)
{
    TApplicationKorvel application(argc, argv);
    QCoreApplication::setApplicationName("KRV_RESTAURATION");
    QGuiApplication::setWindowIcon(iconeSuite());
    try {
        choisirLangue(Reglages::utilisateur().lire("lng", "fr-FR"));
        const QStringList arguments = QCoreApplication::arguments();
        TFormExecutionRestaurationCompleteDataKRV fenetre(arguments.value(1), arguments.value(2) == "1");
        fenetre.OnApresFermeture = [] { QCoreApplication::exit(); };
        QTimer::singleShot(0, &fenetre, [&] { fenetre.AfficherModal(); });
        return application.exec();
    } catch (const Erreur &erreur) { // the user's own folder can't be used
        fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
