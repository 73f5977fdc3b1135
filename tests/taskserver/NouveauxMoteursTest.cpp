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
            return Reponse{.statut = demandes == 1 ? 500 : 200, .corps = demandes < 4 ? "{}" : corps};
        });
        QVERIFY(service.ecouter(0));
        Reglages::machine().ecrire("URLMOTEURS", QString("http://127.0.0.1:%1/").arg(service.port()));
        const auto ranger = qScopeGuard([] { Reglages::machine().effacer("URLMOTEURS"); });
        NouveauxMoteurs nouveaux([] { return ParametresProxy(); }, std::make_shared<ControleReseau>(), 5);
        QSignalSpy arrives(&nouveaux, &NouveauxMoteurs::arrives);
        QStringList fautes;
        connect(&nouveaux, &NouveauxMoteurs::refuses, this, [&] { fautes << nouveaux.faute(); });
        nouveaux.chercher();
        QVERIFY(!nouveaux.recus());
        QTRY_COMPARE(arrives.size(), 1);
        QCOMPARE(demandes, 4);
        QCOMPARE(fautes.size(), 2); // the same one twice is no news
        QVERIFY(fautes[0].endsWith("500") && fautes[1].contains("version"));
        QCOMPARE(nouveaux.recus()->version(), 7);
    }
};

QTEST_MAIN(NouveauxMoteursTest)
#include "NouveauxMoteursTest.moc"
