#include "taskserver/TRecuperationStatClient.h"

#include "platform/Reglages.h"
#include "projects/TGestionnaireParams.h"
#include "projects/example/ProjetExemple.h"
#include "projects/planification.h"
#include "tests/support/BaseDeTest.h"
#include "tests/world/ServeurHTTP.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTest>

class TRecuperationStatClientTest : public QObject
{
    Q_OBJECT
private slots:
    void envoyer();
};

void TRecuperationStatClientTest::envoyer()
{
    const auto base = std::make_shared<BaseDeTest>();
    creerProjetExemple(*base, "Exemple");
    ProjetsProfils_SetProgrammation(*base, semerProjet(*base, "Secret", {4, 2, 3, 1}).analyses[0].ids,
                                    Programmation::lire("209:30024"));
    QList<QJsonObject> recus;
    int statut = 500;
    ServeurHTTP service([&](const Demande &demande) {
        recus << QJsonDocument::fromJson(demande.corps).object();
        return Reponse{.statut = statut};
    });
    QVERIFY(service.ecouter(0));
    Reglages::machine().ecrire("URLSTATS", QString("http://127.0.0.1:%1/").arg(service.port()));
    TRecuperationStatClient client(base, std::make_shared<ControleReseau>());
    const auto envois = [&](const QString &option, int fois = 1) {
        TGestionnaireParams(*base).SetParam(PARAM_STATISTIQUES, option, true);
        const qsizetype avant = recus.size();
        while (fois-- > 0)
            client.revoir();
        return QTest::qWaitFor([&] { return !client.enCours(); }, 60000) ? recus.size() - avant : -1;
    };

    QCOMPARE(envois(""), 0);
    QCOMPARE(envois("NON"), 0);
    QCOMPARE(envois("OUI"), 1);
    statut = 204; // the refused one didn't count
    QCOMPARE(envois("OUI", 3), 1);
    for (const int jours : {6, 7}) {
        EnregistrerParamRapport(*base, "FeedBackAnonyme", -1, -1, -1, QDateTime::currentDateTime().addDays(-jours));
        QCOMPARE(envois("OUI"), jours - 6);
    }

    QCOMPARE(recus.last(), recus.first());
    QCOMPARE(recus[0].keys(), QStringList({"analyses", "utilisateur"}));
    QVERIFY(recus[0]["utilisateur"].toInteger() > 0);
    const QJsonArray analyses = recus[0]["analyses"].toArray();
    QCOMPARE(analyses.size(), 5);
    QCOMPARE(
        QJsonDocument(analyses[0].toObject()).toJson(QJsonDocument::Compact),
        R"({"analyse":1,"frequence":2,"moteurs":2,"motscles":4,"planifiee":true,"projet":1,"sites":3,"type":"PERF"})");
}

QTEST_MAIN(TRecuperationStatClientTest)
#include "TRecuperationStatClientTest.moc"
