/*
 * Checks the balance that travels as one text with '#' after each field: it is written and read
 * back, read from damaged texts and asked whether it covers a number of programs. The progress
 * percentages are tested here too.
 */
#include "projects/TGestionVJX.h"
#include "projects/progression.h"

#include <QtTest>

class CreditsTest : public QObject
{
    Q_OBJECT
private slots:
    void message();
    void messageAbime_data();
    void messageAbime();
    void solde();
    void pourcentages();
};

void CreditsTest::message()
{
    TGestionVJX envoye;
    QCOMPARE(envoye.VersMessage(), "0#");
    envoye.actif = true;
    envoye.solde = 100;
    envoye.forfait = 300;
    envoye.programmesPoste = 90;
    envoye.finPeriode = "2019-02-01 00:00:00";
    envoye.autresPostes = {{"a1", "Poste #2", 5}, {"b2", "", -1}};
    // A '#' within a name would split the field, so "Poste #2" goes out with a space in its place.
    // The 2 after the date is the number of entries, each of three fields.
    QCOMPARE(envoye.VersMessage(), "1#100#300#90#0##2019-02-01 00:00:00#2#a1#Poste  2#5#b2##-1#");

    TGestionVJX recu;
    recu.LireMessage(envoye.VersMessage());
    QCOMPARE(recu.VersMessage(), envoye.VersMessage());
    // 100 left, less the 90 already planned and the 20 asked about.
    QCOMPARE(recu.SoldeFinPeriode(20), -10);
    recu.LireMessage("0#");
    QVERIFY(!recu.actif);
}

void CreditsTest::messageAbime_data()
{
    QTest::addColumn<bool>("actif");
    QTest::addColumn<int>("postes");
    QTest::newRow("1#100#x#") << false << 0;
    QTest::newRow("1#100#300#90#0##") << false << 0;
    // An unreadable count gives an empty list, while an unreadable number within an entry, as in
    // the next row, doesn't cost the entry.
    QTest::newRow("1#100#300#90#0###x#") << true << 0;
    QTest::newRow("1#100#300#90#0###2#a##?#b##5#") << true << 2;
    // The count can't be relied on: reading stops after the one entry that is there.
    QTest::newRow("1#100#300#90#0###999999999#a##3#") << true << 1;
}

void CreditsTest::messageAbime()
{
    TGestionVJX credits;
    credits.LireMessage(QTest::currentDataTag());
    QTEST(credits.actif, "actif");
    QTEST(int(credits.autresPostes.size()), "postes");
}

void CreditsTest::solde()
{
    TGestionVJX credits;
    // Without actif the balance limits nothing.
    QVERIFY(credits.SoldeSuffisant(5));
    credits.actif = true;
    QVERIFY(credits.SoldeSuffisant(0));
    credits.solde = 5;
    QVERIFY(credits.SoldeSuffisant(5));
    QVERIFY(!credits.SoldeSuffisant(6));
}

void CreditsTest::pourcentages()
{
    QCOMPARE(pourcentage(29, 100), 29);
    QCOMPARE(pourcentage(2, 3), 66);
    QCOMPARE(pourcentage(0, 0), 0);
    QCOMPARE(progressionPageRanks(0, 0), 84);
    // Half of the PageRanks done lies halfway between 84 and 100.
    QCOMPARE(progressionPageRanks(5, 10), 92);
    // Each of the three numbers weighs a third: 60 / 3 = 20, then (100 + 50) / 3 = 50, and 200 / 3
    // is cut to 66.
    QCOMPARE(progressionNoto("FI", 60, 0, 0), 20);
    QCOMPARE(progressionNoto("WPR", 100, 50, 0), 50);
    QCOMPARE(progressionNoto("PEC", 100, 100, 0), 66);
}

QTEST_GUILESS_MAIN(CreditsTest)
#include "CreditsTest.moc"
