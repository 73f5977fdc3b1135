#include "platform/Erreur.h"
#include "runtime/database/formatsSQL.h"
#include "runtime/text/TCacheChaine.h"

#include <QtTest>

class FormatsTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { qputenv("TZ", "Europe/Paris"); }
    void lectures_data();
    void lectures();
    void cache();
};

void FormatsTest::lectures_data()
{
    QTest::addColumn<QString>("texte");
    QTest::addColumn<QString>("lu"); // empty: no date
    QTest::newRow("date") << "2019-03-05"
                          << "2019-03-05 00:00:00";
    QTest::newRow("fractions") << "2019-01-16 10:20:30.123"
                               << "2019-01-16 10:20:30";
    QTest::newRow("skipped in spring") << "2026-03-29 02:30:00"
                                       << "2026-03-29 02:30:00";
    QTest::newRow("hour alone") << "2019-03-05 10"
                                << "";
    QTest::newRow("impossible") << "2019-13-40"
                                << "";
}

void FormatsTest::lectures()
{
    QFETCH(QString, texte);
    QFETCH(QString, lu);
    QCOMPARE(DateHeureVersSQL(SQLVersDateHeure(texte)), lu);
    if (lu.isEmpty())
        QVERIFY_THROWS_EXCEPTION(Erreur, ConvertirSQLVersDate(texte));
}

void FormatsTest::cache()
{
    TCacheChaine cache;
    cache.ajouterValeur("Nom_1", "ancien", 0);
    cache.ajouterValeur("Nom_1", "neuf", 60000);
    cache.ajouterValeur("Nom_1", "plus neuf", 60000);
    QString valeur = "avant";
    QVERIFY(!cache.getValeur("nom_1", valeur));
    QCOMPARE(valeur, "avant");
    QVERIFY(cache.getValeur("Nom_1", valeur));
    QCOMPARE(valeur, "neuf");
}

QTEST_GUILESS_MAIN(FormatsTest)
#include "FormatsTest.moc"
