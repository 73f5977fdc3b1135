#include "collection/engines/Cadence.h"

#include <QtTest>

using namespace std::chrono_literals;

class CadenceTest : public QObject
{
    Q_OBJECT
private slots:
    void pagesSeules();
    void refusDeSuite();
};

// Ten minutes of a family that always has more to ask: single pages, none made up for after a slow answer.
void CadenceTest::pagesSeules()
{
    Cadence cadence;
    const Instant debut = Instant() + 1h;
    QList<Instant> departs;
    for (Instant t = debut; t < debut + 10min; t += 10ms) {
        const bool reponseLente = !departs.isEmpty() && departs.size() % 10 == 0 && t < departs.last() + 9s;
        if (cadence.prochaine() > t || reponseLente)
            continue;
        cadence.envoyee(t, 6s);
        departs.append(t);
    }
    for (qsizetype i = 1; i < departs.size(); ++i)
        QCOMPARE((departs[i] - departs[i - 1]) / 1ms, i % 10 == 0 ? 9000 : 6000);
    QCOMPARE(departs.size(), 96);
}

void CadenceTest::refusDeSuite()
{
    Cadence cadence;
    const Instant t = Instant() + 1h;
    QCOMPARE(cadence.refusee(t, t + 1s), 1);
    QCOMPARE(cadence.refusee(t + 500ms, t + 2s), 1); // it was under way already
    cadence.attendre(t + 10s);
    cadence.attendre(t + 5s); // the longest wait counts
    QCOMPARE(cadence.prochaine(), t + 10s);
    QCOMPARE(cadence.refusee(t + 10s, t + 11s), 2);
    cadence.servie();
    QCOMPARE(cadence.refusee(t + 20s, t + 21s), 1);
}

QTEST_APPLESS_MAIN(CadenceTest)

#include "CadenceTest.moc"
