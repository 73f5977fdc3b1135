#include "controls/TApplicationKorvel.h"
#include "controls/iconeSuite.h"
#include "controls/langueInterface.h"
#include "platform/Erreur.h"
#include "resources/texts/texteDesinstallation.h"
#include "tools/uninstall/Tinterf.h"
#include "tools/uninstall/desinstallation.h"

// As root, for a user who may not write the prefix. It takes nothing from him: the folder is its own.
static int supprimerSansFenetre(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const auto installation = installationARetirer(QCoreApplication::applicationDirPath());
    if (!installation)
        return 1;
    fputs(PRET_A_SUPPRIMER, stdout);
    fflush(stdout);
    if (getchar() == EOF)
        return 1;
    for (const QString &reste : supprimerProgrammes(*installation))
        puts(reste.toUtf8());
    return 0;
}

int main(int argc, char **argv)
{
    if (argc == 2 && argv[1] == ARGUMENT_PROGRAMMES)
        return supprimerSansFenetre(argc, argv);

    TApplicationKorvel application(argc, argv);
    QGuiApplication::setWindowIcon(iconeSuite());
    try {
        choisirLangueInterface();
    } catch (const Erreur &) { // unreadable settings leave it in French
    }
    const auto installation =
        installationARetirer(QCoreApplication::applicationDirPath(), QCoreApplication::arguments().value(1));
    if (!installation) {
        Tinterf::AfficherMessage(nullptr, texteDesinstallation::installationInvalide());
        return 1;
    }
    Tinterf fenetre(*installation);
    fenetre.show();
    return application.exec();
}
