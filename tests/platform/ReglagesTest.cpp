#include "platform/Reglages.h"
#include "platform/Erreur.h"

#include <QTemporaryDir>
#include <QtTest>

class ReglagesTest : public QObject
{
    Q_OBJECT
private slots:
    void rendCeQuiEstEcrit_data();
    void rendCeQuiEstEcrit();
    void respecteCeQuiEstEcritALaMain();
};

void ReglagesTest::rendCeQuiEstEcrit_data()
{
    QTest::addColumn<QString>("valeur");
    for (const char *valeur : {"", "a,b;c", "C:\\dossier\\nouveau", "\"entre guillemets\"", " deux=égal # ", "%20@"})
        QTest::newRow(valeur) << QString(valeur);
}

void ReglagesTest::rendCeQuiEstEcrit()
{
    QFETCH(QString, valeur);
    QTemporaryDir dossier;
    const Reglages reglages(dossier.filePath("nouveau/essai.ini"));
    reglages.ecrire("PROXY", valeur);
    reglages.ecrire("AUTRE", "x");
    QCOMPARE(reglages.lire("proxy", "absent"), valeur);
    reglages.effacer("PROXY");
    QCOMPARE(reglages.lire("PROXY", "absent"), QString("absent"));
    QVERIFY_THROWS_EXCEPTION(Erreur, reglages.ecrire("PROXY", "a\nAUTRE=y"));
}

void ReglagesTest::respecteCeQuiEstEcritALaMain()
{
    QTemporaryDir dossier;
    QFile fichier(dossier.filePath("essai.ini"));
    QVERIFY(fichier.open(QIODevice::ReadWrite));
    fichier.write("\xEF\xBB\xBFlng=fr-FR\r\n# une remarque\r\nPROXY=a;b,c\\d\r\n");
    fichier.flush();
    const Reglages reglages(fichier.fileName());
    QCOMPARE(reglages.lire("PROXY"), QString("a;b,c\\d"));
    reglages.ecrire("lng", "en-GB");
    QFile apres(fichier.fileName());
    QVERIFY(apres.open(QIODevice::ReadOnly));
    QCOMPARE(apres.readAll(), QByteArray("lng=en-GB\n# une remarque\nPROXY=a;b,c\\d\n"));
    QCOMPARE(apres.permissions() & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
}

QTEST_GUILESS_MAIN(ReglagesTest)
#include "ReglagesTest.moc"
