#include "taskserver/console/TFormConsole.h"

#include "projects/TGestionProjets.h"
#include "tests/support/BaseDeTest.h"

#include <QLineEdit>
#include <QPlainTextEdit>
#include <QTest>

class TFormConsoleTest : public QObject
{
    Q_OBJECT
private slots:
    void saisirEtAfficher();
    void interrompre();
};

void TFormConsoleTest::saisirEtAfficher()
{
    ServicesConsole services;
    services.base = std::make_shared<BaseDeTest>();
    for (const char *nom : {"<b>Un\nsite", "Deux"})
        Projet_Creer(*services.base, nom);
    TFormConsole console([&] { return services; });
    console.montrer();
    auto *const saisie = console.findChild<QLineEdit *>();
    auto *const memo = console.findChild<QPlainTextEdit *>();
    QCOMPARE(console.focusWidget(), saisie);
    const auto taper = [&](const QString &ligne) {
        saisie->setText(ligne);
        QTest::keyClick(saisie, Qt::Key_Return);
    };

    taper("   ");
    QVERIFY(!console.occupee());
    { // A progress line that is shown already is replaced; Enter does nothing meanwhile.
        ConnexionPrivee autre(*services.base, services.base->params().base);
        Transaction obstacle(autre);
        obstacle.ExecSQL({"essai", 1, "LOCK prj1.analytics_recup"});
        taper(" Clear analytics for all projects ");
        QTRY_VERIFY_WITH_TIMEOUT(memo->toPlainText().endsWith("project 1 / 2 (50%)"), 60000);
        taper("display project list");
        QCOMPARE(saisie->text(), "display project list");
    }
    QTRY_VERIFY_WITH_TIMEOUT(!console.occupee(), 60000);
    QTest::keyClick(saisie, Qt::Key_Return);
    QTRY_VERIFY_WITH_TIMEOUT(!console.occupee(), 60000);
    QCOMPARE(memo->toPlainText().remove("zelto> ").split('\n'),
             QStringList({"Welcome in Korvel shell", "command = clear analytics for all projects",
                          "project 2 / 2 (100%)", "status = success", "end.", "command = display project list",
                          "1 : <b>Un site", "2 : Deux", "status = success", "end."}));

    QStringList rappels;
    for (Qt::Key touche : {Qt::Key_Up, Qt::Key_Up, Qt::Key_Up, Qt::Key_Down, Qt::Key_Down}) {
        QTest::keyClick(saisie, touche);
        rappels << saisie->text().left(5);
    }
    QCOMPARE(rappels, QStringList({"displ", "Clear", "Clear", "displ", "displ"}));
}

// A statement that waits for somebody else holds up neither the technician nor the end of the task server.
void TFormConsoleTest::interrompre()
{
    ServicesConsole services;
    services.base = std::make_shared<BaseDeTest>();
    Projet_Creer(*services.base, "Un site");
    ConnexionPrivee autre(*services.base, services.base->params().base);
    Transaction obstacle(autre);
    obstacle.ExecSQL({"essai", 1, "LOCK prj1.analytics_recup"});
    auto console = std::make_unique<TFormConsole>([&] { return services; });
    auto *const saisie = console->findChild<QLineEdit *>();
    auto *const memo = console->findChild<QPlainTextEdit *>();
    for (int i = 1; i <= 2; ++i) {
        QTest::keyClicks(saisie, "clear analytics for all projects\r");
        QTRY_COMPARE_WITH_TIMEOUT(memo->toPlainText().count("project 1 / 1 (100%)"), i, 60000);
        if (i == 2)
            break;
        const auto arrete = [&] { // the first one may come just before the statement
            QTest::keyClick(saisie, Qt::Key_C, Qt::ControlModifier);
            return !console->occupee();
        };
        QVERIFY(QTest::qWaitFor(arrete, 60000));
        QVERIFY2(memo->toPlainText().contains("reason = "), qPrintable(memo->toPlainText()));
    }
    console.reset();
}

QTEST_MAIN(TFormConsoleTest)
#include "TFormConsoleTest.moc"
