#include "moduleshell/lancerModule.h"

#include "controls/TApplicationKorvel.h"
#include "controls/langueInterface.h"
#include "moduleshell/TFormSlave.h"
#include "platform/signaux.h"
#include "runtime/noterException.h"

#include <cstdio>

// A window that is docked in another program's can't be taken apart in order, so no destructor runs. The workbench
// reads the cause.
[[noreturn]] static void finir(const QString &cause)
{
    if (!cause.isEmpty())
        std::fprintf(stderr, "%s\n", qPrintable(QString(cause).replace('\n', ' ')));
    std::exit(cause.isEmpty() ? 0 : 1);
}

int lancerModule(int argc, char **argv, Genre genre, const TInterf::Fabrique &fabrique,
                 const TInterf::OuvrirBase &ouvrirBase)
{
    if (argc < 2 || !*argv[1])
        return 0;
    TApplicationKorvel application(argc, argv, true);
    QGuiApplication::setQuitOnLastWindowClosed(false);
    try {
        choisirLangueInterface();
        // Only tests have the workbench listen elsewhere.
        const int port = qEnvironmentVariableIntValue(VARIABLE_PORT);
        TFormSlave lien(QString::fromLocal8Bit(argv[1]), port ? quint16(port) : PORT_MODULES);
        TInterf fenetre(ligneModule(genre), lien, fabrique, ouvrirBase);
        const auto terminer = [&fenetre](const QString &cause) {
            fenetre.arreter();
            finir(cause);
        };
        lien.traiter = [&](int code, const QString &texte) {
            try {
                fenetre.traiter(code, texte);
            } catch (const std::exception &e) {
                if (code == MsgModule::OUVRIR) {
                    noterEchec("lancerModule", e);
                    terminer(QString::fromUtf8(e.what()));
                }
                throw; // the line is logged and skipped
            }
        };
        QObject::connect(&fenetre, &TInterf::fini, &fenetre, terminer, Qt::QueuedConnection);
        QObject::connect(&lien, &TFormSlave::ferme, &fenetre, [&] { terminer({}); });
        QObject::connect(&application, &QCoreApplication::aboutToQuit, &fenetre, [&] { terminer({}); });
        quitterSurSignal();
        lien.Connecter(fenetre.winId());
        return application.exec();
    } catch (const std::exception &e) {
        noterEchec("lancerModule", e);
        finir(QString::fromUtf8(e.what()));
    }
}
