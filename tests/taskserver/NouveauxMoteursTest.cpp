#include "taskserver/NouveauxMoteurs.h"

#include "platform/Reglages.h"
#include "tests/world/ServeurHTTP.h"

#include <QSignalSpy>
#include <QTest>

class NouveauxMoteursTest : public QObject
{
    Q_OBJECT

private slots:
    // The first answers are no use: it asks again by itself.
    void viennentPlusTard()
    {
        int demandes = 0;
        ServeurHTTP service([&](const Demande &) {
            const QByteArray corps = R"({"version": 7, "moteurs": [{"id": 581, "nom": "A", "backlinks": true}]})";
            ++demandes;
            return Reponse{.statut = demandes == 1 ? 500 : 200, .corps = demandes == 2 ? "{}" : corps};
        });
        QVERIFY(service.ecouter(0));
        Reglages::machine().ecrire("URLMOTEURS", QString("http://127.0.0.1:%1/").arg(service.port()));
        const auto ranger = qScopeGuard([] { Reglages::machine().effacer("URLMOTEURS"); });
        NouveauxMoteurs nouveaux([] { return ParametresProxy(); }, 5);
        QSignalSpy arrives(&nouveaux, &NouveauxMoteurs::arrives);
        nouveaux.chercher();
        QVERIFY(!nouveaux.recus());
        QTRY_COMPARE(arrives.size(), 1);
        QCOMPARE(demandes, 3);
        QCOMPARE(nouveaux.recus()->version(), 7);
    }
};

QTEST_MAIN(NouveauxMoteursTest)
#include "NouveauxMoteursTest.moc"
