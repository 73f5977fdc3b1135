#include <QDir>
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

// The program that draws the pictures while the suite is built.
class TableImagesTest : public QObject
{
    Q_OBJECT

    QTemporaryDir dossier;

    QString ecrire(const QString &nom, const QByteArray &texte)
    {
        QFile f(dossier.filePath(nom));
        if (f.open(QIODevice::WriteOnly))
            f.write(texte);
        return f.fileName();
    }

    QByteArray lire(const QString &nom)
    {
        QFile f(dossier.filePath(nom));
        return f.open(QIODevice::ReadOnly) ? f.readAll() : QByteArray();
    }

private slots:
    void memesOctets()
    {
        QStringList arguments = {SOURCES "/pictures/TIndexImages.h", ""};
        const QDir tables(SOURCES "/resources/images");
        for (const QString &table : tables.entryList({"*.images"}, QDir::Files, QDir::Name))
            arguments << tables.filePath(table);
        for (const char *sortie : {"a", "b"}) {
            arguments[1] = dossier.filePath(sortie);
            QCOMPARE(QProcess::execute(DESSINER, arguments), 0);
        }
        QVERIFY(lire("a").size() > 100000);
        QCOMPARE(lire("a"), lire("b"));
    }

    void fautes_data()
    {
        QTest::addColumn<QByteArray>("table");
        QTest::addColumn<QByteArray>("message");
        QTest::newRow("number left out") << QByteArray("ii_a 1x1 plein #000000 rect 0 0 W H\n") << QByteArray("ii_b");
        QTest::newRow("twice") << QByteArray("x 1x1 plein #000000 rect 0 0 1 1\nx 1x1 plein #000000 rect 0 0 1 1\n")
                               << QByteArray("t.images:2:");
        QTest::newRow("unknown number") << QByteArray("\nii_c 1x1 plein #000000 rect 0 0 1 1\n")
                                        << QByteArray("t.images:2:");
        QTest::newRow("unknown shape") << QByteArray("x 1x1 rien\n") << QByteArray("t.images:1:");
        QTest::newRow("unknown colour") << QByteArray("x 1x1 plein mauve rect 0 0 1 1\n") << QByteArray("t.images:1:");
        QTest::newRow("nothing drawn") << QByteArray("x 1x1\n") << QByteArray("t.images:1:");
    }

    void fautes()
    {
        QFETCH(QByteArray, table);
        QFETCH(QByteArray, message);
        QProcess p;
        p.start(DESSINER, {ecrire("T.h", "enum {ii_NULL = 0, ii_a = 1, ii_b = 2};"), dossier.filePath("s"),
                           ecrire("t.images", table)});
        QVERIFY(p.waitForFinished());
        QCOMPARE(p.exitCode(), 1);
        const QByteArray erreur = p.readAllStandardError();
        QVERIFY2(erreur.contains(message), erreur);
        QVERIFY(!QFile::exists(dossier.filePath("s")));
    }
};

QTEST_GUILESS_MAIN(TableImagesTest)
#include "TableImagesTest.moc"
