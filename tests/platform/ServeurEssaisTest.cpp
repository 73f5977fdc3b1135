#include "tests/support/BaseDeTest.h"

#include <QtTest>

class ServeurEssaisTest : public QObject
{
    Q_OBJECT
private slots:
    void estSeuleEtFrancaise();
};

void ServeurEssaisTest::estSeuleEtFrancaise()
{
    BaseDeTest une, autre;
    une.ExecSQL({"essai", 1, "CREATE TABLE mots AS SELECT unnest('{zoo,élan,Eau,etc}'::text[]) AS mot"});
    autre.ExecSQL({"essai", 2, "CREATE TABLE mots ()"});
    TZeltoQuery q = une.Open({"essai", 3, "SELECT string_agg(mot, ' ' ORDER BY mot) FROM mots"});
    QVERIFY(q.suivante());
    QCOMPARE(q.texte(0), QString("Eau élan etc zoo"));
}

QTEST_GUILESS_MAIN(ServeurEssaisTest)
#include "ServeurEssaisTest.moc"
