/*
 * Checks that TRPGestionerEvent merges equal pending events, delivers them later in the order
 * first queued, and survives an exception from the handler.
 */
#include "moduleshell/TRPGestionerEvent.h"

#include <QtTest>

#include <stdexcept>

class TRPGestionerEventTest : public QObject
{
    Q_OBJECT
private slots:
    void unParGenreEtId();
};

void TRPGestionerEventTest::unParGenreEtId()
{
    using Recus = QList<std::pair<int, int>>;
    TRPGestionerEvent file;
    Recus recus;
    file.OnEvent = [&](int genre, int id) {
        recus.append({genre, id});
        if (genre == 3 && recus.size() == 1) {
            file.ajouterEvenement(3, 0); // during the delivery: a turn of its own
            throw std::runtime_error("the others still come");
        }
    };
    file.ajouterEvenement(3, 0);
    file.ajouterEvenement(4, 12);
    file.ajouterEvenement(3, 0);
    file.ajouterEvenement(4, 13);
    QVERIFY(recus.isEmpty());
    QTRY_COMPARE(recus.size(), 3);
    // The second 3/0 was absorbed by the first, which kept its place; the throw during its
    // delivery did not stop 4/12 and 4/13.
    QCOMPARE(recus, (Recus{{3, 0}, {4, 12}, {4, 13}}));
    QTRY_COMPARE(recus.size(), 4);
}

QTEST_MAIN(TRPGestionerEventTest)
#include "TRPGestionerEventTest.moc"
