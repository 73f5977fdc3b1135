#include "taskserver/VeilleBase.h"

#include "querystores/ouvrirBase.h"
#include "tests/support/serveurEssais.h"

#include <QSignalSpy>
#include <QTcpServer>
#include <QTemporaryDir>
#include <QTest>

#include <sys/stat.h>

class VeilleBaseTest : public QObject
{
    Q_OBJECT
private slots:
    void revientAilleurs();
};

void VeilleBaseTest::revientAilleurs()
{
    const QTemporaryDir racine(dossierEssais() + "/veille-");
    ::chmod(racine.path().toLocal8Bit(), 0711); // user postgres passes through
    const QString dossier = racine.filePath("base");
    ServeurBase serveur(dossier, ServeurBase::Essai);
    const auto arret = qScopeGuard([&] { serveur.arreter(); });
    TGestionZeltoConnction base(demarrerServeur(serveur));
    base.ExecSQL({"essai", 1, "CREATE TABLE gardee ()"});
    const int port = base.getPort();
    VeilleBase veille(serveur, {.regard = 20, .relance = 200});
    QSignalSpy absente(&veille, &VeilleBase::absente), revenue(&veille, &VeilleBase::revenue);

    // It dies, its port is taken and its folder out of reach.
    serveur.arreter();
    QTcpServer intrus;
    intrus.listen(QHostAddress::LocalHost, port); // fails when another run of tests was quicker
    QVERIFY(QDir(dossier).rename("donnees", "ailleurs"));
    QVERIFY_THROWS_EXCEPTION(ErreurSQL, base.Open({"essai", 2, "TABLE gardee"}));
    QTRY_VERIFY_WITH_TIMEOUT(!absente.isEmpty() && !absente.last()[0].toString().isEmpty(), 30'000);
    QVERIFY(!serveur.existe());
    QVERIFY(!intrus.hasPendingConnections()); // it would be offered the password

    QVERIFY(QDir(dossier).rename("ailleurs", "donnees"));
    QTRY_COMPARE_WITH_TIMEOUT(revenue.size(), 1, 60'000);
    QVERIFY(!intrus.isListening() || base.getPort() != port);
    QCOMPARE(base.Open({"essai", 2, "TABLE gardee"}).nombre(), 0);
}

QTEST_GUILESS_MAIN(VeilleBaseTest)
#include "VeilleBaseTest.moc"
