#include "platform/InstanceUnique.h"

#include <QSignalSpy>
#include <QTest>

#include <thread>

class InstanceUniqueTest : public QObject
{
    Q_OBJECT

private slots:
    void appelEtReprise();
};

void InstanceUniqueTest::appelEtReprise()
{
    auto premiere = std::make_unique<InstanceUnique>("essai", "Korvel 4.0.0");
    QVERIFY(premiere->prendre());
    QSignalSpy appelee(premiere.get(), &InstanceUnique::appelee);

    // Another start asks from another process; here from another thread.
    const auto appeler = [](const QString &titre) {
        QString reponse;
        std::atomic_bool fini = false;
        std::thread autre([&] {
            InstanceUnique seconde("essai", titre);
            if (!seconde.prendre())
                reponse = seconde.appeler();
            fini = true;
        });
        [&] { QTRY_VERIFY(fini); }();
        autre.join();
        return reponse;
    };
    QCOMPARE(appeler("Korvel 4.0.0"), "Korvel 4.0.0");
    QCOMPARE(appelee.size(), 1);
    QCOMPARE(appeler("Korvel 5.0.0"), "Korvel 4.0.0"); // another edition isn't shown, only named
    QCOMPARE(appelee.size(), 1);

    InstanceUnique suivante("essai", "Korvel 4.0.0");
    suivante.prendreEnsuite();
    premiere.reset();
    QTRY_COMPARE(appeler("Korvel 4.0.0"), "Korvel 4.0.0");
}

QTEST_GUILESS_MAIN(InstanceUniqueTest)
#include "InstanceUniqueTest.moc"
