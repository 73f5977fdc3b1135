#include "platform/demarrageAuto.h"

#include "platform/Erreur.h"
#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "platform/programme.h"

#include <QDir>
#include <QTemporaryDir>
#include <QTest>

class DemarrageAutoTest : public QObject
{
    Q_OBJECT

private slots:
    void entree();
};

void DemarrageAutoTest::entree()
{
    QTemporaryDir reglages;
    qputenv("XDG_CONFIG_HOME", reglages.path().toLocal8Bit());
    QVERIFY(!LireDemarrageAuto());
    EcrireDemarrageAuto(true);
    QVERIFY(LireDemarrageAuto());
    const QDir dossier(reglages.path() + "/autostart");
    QCOMPARE(dossier.entryList(QDir::Files).size(), 1);
    QFile fichier(dossier.filePath(dossier.entryList(QDir::Files).first()));
    QVERIFY(fichier.open(QIODevice::ReadOnly));
    const QString ligne =
        QString("Exec=env \"KORVEL_HOME=%1\" \"%2Korvel_back\"\n").arg(korvelHome(), dossierProgramme());
    const QByteArray entree = fichier.readAll();
    QVERIFY(QString::fromUtf8(entree).contains(ligne));

    // The home folder is copied to another user.
    const QByteArray copie = QByteArray(entree).replace(dossierProgramme().toUtf8(), "/home/avant/") + "Hidden=true\n";
    remplacerFichier(fichier.fileName(), copie);
    CorrigerDemarrageAuto();
    QFile corrigee(fichier.fileName());
    QVERIFY(corrigee.open(QIODevice::ReadOnly));
    QCOMPARE(corrigee.readAll(), entree + "Hidden=true\n");
    EcrireDemarrageAuto(false);
    QVERIFY(!LireDemarrageAuto());
    QVERIFY(dossier.mkpath(fichierDemarrageAuto() + "/x")); // can't be removed
    QVERIFY_THROWS_EXCEPTION(Erreur, EcrireDemarrageAuto(false));
}

QTEST_GUILESS_MAIN(DemarrageAutoTest)
#include "DemarrageAutoTest.moc"
