#include "runtime/dateHeure.h"

#include <QTimeZone>
#include <QtTest>

class DateHeureTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { qputenv("TZ", "Europe/Paris"); }
    void heureDouble();
};

// Between 2 and 3 o'clock in the autumn night nothing is due before its wait is over, also when it was stored
// meanwhile.
void DateHeureTest::heureDouble()
{
    const QDateTime debut = QDateTime({2026, 10, 24}, {23, 0}, QTimeZone::utc()).toLocalTime(); // 01:00
    for (int minute = 0; minute < 240; ++minute)
        for (const int attente : {60, 3600}) {
            const QDateTime maintenant = debut.addSecs(60 * minute), essai = prochainEssai(maintenant, attente);
            const QDateTime relu = dateHeure(essai.date(), essai.time());
            QCOMPARE(attenteAvant(relu, maintenant), attente * 1000);
            int reelle = 0;
            while (attenteAvant(relu, maintenant.addSecs(reelle)) > 0)
                reelle += 60;
            QVERIFY(reelle >= attente && reelle <= attente + 3600);
        }
}

QTEST_GUILESS_MAIN(DateHeureTest)
#include "DateHeureTest.moc"
