#include "collection/engines/TSpoolerOR.h"
#include "projects/Analyse.h"
#include "projects/TGestionProjets.h"
#include "projects/taches.h"
#include "taskserver/queue/lancement.h"
#include "tests/support/BaseDeTest.h"
#include "tests/world/Monde.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTemporaryFile>
#include <QtTest>

#include <future>

static constexpr int FAMILLES = 10, MOTS = 100;

class CollecteMesure : public QObject
{
    Q_OBJECT
private slots:
    void millePages();
};

// Ten families of the same make, which need no pacing.
static std::shared_ptr<const DescriptionsMoteurs> dixFamilles(const QString &monde)
{
    auto reponse = std::async(std::launch::async, [&] { return RequeteWeb(monde + "/moteurs.json").executer().corps; });
    while (reponse.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
        QTest::qWait(1);
    QJsonObject famille = QJsonDocument::fromJson(reponse.get())["familles"]["essai"].toObject(), familles;
    famille["cout"] = 0;
    QJsonArray moteurs;
    for (int i = 1; i <= FAMILLES; ++i) {
        const QString nom = "f" + QString::number(i);
        familles.insert(nom, famille);
        moteurs.append(QJsonObject{
            {"id", i}, {"nom", nom}, {"famille", nom}, {"positions", true}, {"valeurs", QJsonObject{{"PAGES", "fr"}}}});
    }
    return std::make_shared<DescriptionsMoteurs>(
        QJsonDocument(QJsonObject{{"version", 1}, {"familles", familles}, {"moteurs", moteurs}}).toJson());
}

// A thousand pages take at most twice as long as with curl alone, which neither reads nor stores them.
void CollecteMesure::millePages()
{
    BaseDeTest base;
    Monde monde;
    servirMoteurs(monde);
    QVERIFY(monde.ecouter(0));

    Analyse analyse;
    analyse.nom = "Mesure";
    analyse.profondeur = 10;
    analyse.contenu.urls = {{.id = -1, .url = "http://www.chaussures-essai.fr", .propr = true}};
    for (int i = 1; i <= FAMILLES; ++i)
        analyse.contenu.moteurs.append({.id = i, .nom = {}, .choisi = true});
    QTemporaryFile liste;
    QVERIFY(liste.open());
    for (int i = 0; i < MOTS; ++i) {
        const QString mot = "mot" + QString::number(i);
        analyse.contenu.motsCles.append({.id = -1, .mc = mot, .choisi = true});
        for (int f = 0; f < FAMILLES; ++f)
            liste.write(qPrintable("url = " + monde.adresse() + "/fr/recherche?q=" + mot + "\noutput = /dev/null\n"));
    }
    liste.flush();
    const IdsRapport ids = Analyse_Enregistrer(base, {Projet_Creer(base, "Mesure")}, analyse);

    QElapsedTimer horloge;
    horloge.start();
    QProcess curl;
    curl.start("curl", {"--silent", "--parallel", "--parallel-max", "10", "--config", liste.fileName()});
    QTRY_COMPARE_WITH_TIMEOUT(curl.state(), QProcess::NotRunning, 60000);
    QCOMPARE(curl.exitCode(), 0);
    const qint64 nu = horloge.restart();

    TSpoolerOR spooler(base, {});
    bool fini = false;
    connect(&spooler, &Travailleur::collecte, this, [&] { fini = true; });
    spooler.demarrer(dixFamilles(monde.adresse()));
    QVERIFY(Rapport_InsererNouveau(base, ids, false));
    QCOMPARE(LancerTachesEnAttente(base, {{"PO", &spooler}}).size(), 1);
    QTRY_VERIFY_WITH_TIMEOUT(fini, 60000);
    const qint64 collecte = horloge.elapsed();
    QCOMPARE(base.nombre("SELECT count(*) FROM commun.logreq WHERE cod = 200"), FAMILLES * MOTS);
    qInfo("1000 pages: curl %lld ms, collected %lld ms", nu, collecte);
    QVERIFY(collecte <= 2 * nu);
}

QTEST_GUILESS_MAIN(CollecteMesure)
#include "CollecteMesure.moc"
