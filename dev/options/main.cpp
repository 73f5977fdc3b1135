// The workbench's options dialog alone, on the suite's database; a task server that runs hears of what is saved.
//
//     options N            shows page N
//     options N --tester   presses "Tester la connexion", prints result and log, and ends with 0 after a success

#include "controls/TApplicationKorvel.h"
#include "controls/TZeltoButton.h"
#include "controls/langueInterface.h"
#include "displaykit/JournalDialogue.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "platform/Textes.h"
#include "querystores/ouvrirBase.h"
#include "workbench/Atelier.h"
#include "workbench/options/PageAvecEssai.h"
#include "workbench/options/Tpopup_OptionsKorvel.h"

#include <QCommandLineParser>
#include <QLabel>
#include <QTextStream>

static constexpr quint16 PORT_SERVEUR = 2658;

static void tester(Tpopup_OptionsKorvel &dialogue, int &code)
{
    auto *page = qobject_cast<PageAvecEssai *>(dialogue.page());
    if (!page) {
        QTextStream(stderr) << "options: this page has no test\n";
        return dialogue.Fermer();
    }
    QObject::connect(page, &PageOptions::chargee, page->bt_TestConnexion, &TZeltoButton::click);
    QObject::connect(page, &PageAvecEssai::essaiFini, page, [page, &dialogue, &code](bool reussi) {
        QTextStream(stdout) << page->lb_result->text() << '\n'
                            << (page->DisplayMemo ? page->DisplayMemo->toPlainText() + '\n' : QString());
        code = reussi ? 0 : 1;
        dialogue.Fermer();
    });
}

static int montrer(const QCommandLineParser &commande)
{
    choisirLangueInterface();
    TFormSlave lien(PORT_SERVEUR);
    QObject::connect(&lien, &TFormSlave::connecte, &lien, [&lien] { lien.SENDMSG(MsgServeur::BONJOUR); });
    lien.connecter();
    ControleMAJ maj;
    Atelier atelier(ouvrirBase(), lien, maj);

    int code = 0;
    {
        Tpopup_OptionsKorvel dialogue(atelier);
        if (commande.isSet("tester")) {
            code = 1;
            QMetaObject::invokeMethod(
                &dialogue, [&] { tester(dialogue, code); }, Qt::QueuedConnection);
        }
        dialogue.Afficher(nullptr, commande.positionalArguments().value(0).toInt());
    }
    TthreadCalculDeporter::terminer();
    return code;
}

int main(int argc, char **argv)
{
    TApplicationKorvel application(argc, argv);
    QCommandLineParser commande;
    commande.addHelpOption();
    commande.addPositionalArgument("N", "The page.");
    commande.addOption({"tester", "Presses \"Tester la connexion\"."});
    commande.process(application);
    try {
        return montrer(commande);
    } catch (const Erreur &erreur) {
        QTextStream(stderr) << "options: " << erreur.texte() << '\n';
        return 1;
    }
}
