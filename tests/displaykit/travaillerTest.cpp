/*
 * Runs jobs beside the event loop and checks which results and errors reach the screen, and when.
 * Semaphores hold a job at a known point, so the test decides which one ends first. The QTRY
 * macros and qWait keep events running meanwhile, which the callbacks need to arrive. Values that
 * jobs write are atomic, while those that only callbacks write are plain.
 */
#include "displaykit/travailler.h"
#include "displaykit/DernierTravail.h"
#include "displaykit/TpopUpModelGenerique.h"

#include "platform/Erreur.h"
#include "tests/support/screens/GardeBoites.h"

#include <QSemaphore>
#include <QTest>
#include <QWidget>

class travaillerTest : public QObject
{
    Q_OBJECT

private slots:
    void rendCeQuIlATrouve();
    void fermeApresLEcriture();
    void seulLePlusRecentCompte();
    void unParUn();
    void affichageQuiEchoue();
    void couperOuDisparaitre();
};

void travaillerTest::rendCeQuIlATrouve()
{
    QWidget ecran;
    ecran.show();
    GardeBoites boites;
    QStringList recus;
    // A null result means that the job threw: the callback is called all the same, so a caller
    // must test the pointer.
    const auto noter = [&](const QString *resultat) { recus << (resultat ? *resultat : "rien"); };
    travailler<QString>(
        &ecran, [] { return "trouvé"; }, noter);
    QTRY_COMPARE(recus, QStringList("trouvé"));

    boites.attendre();
    travailler<QString>(
        &ecran, []() -> QString { throw Erreur("<panne>"); }, noter);
    QVERIFY(boites.toutesVenues());
    QCOMPARE(recus, QStringList({"trouvé", "rien"}));
    // The message must arrive escaped, or a box that reads HTML would take <panne> for a tag and
    // show nothing.
    QVERIFY(boites.textes.first().contains("&lt;panne&gt;"));
}

void travaillerTest::fermeApresLEcriture()
{
    QWidget hote;
    hote.resize(800, 600);
    hote.show();
    TpopUpModelGenerique popup;
    auto *champ = new QWidget(&popup);
    popup.AfficherPleineZone(&hote);
    GardeBoites boites;
    // The failure comes first because it leaves the popup open for the second turn. Closing during
    // a job is put off: success then closes the popup, an error cancels the closing.
    for (const bool echoue : {true, false}) {
        QSemaphore continuer;
        travaillerSansFermer(champ, [&] {
            continuer.acquire();
            if (echoue)
                throw Erreur("panne");
        });
        popup.Fermer();
        QVERIFY(popup.EstAffiche());
        if (echoue)
            boites.attendre();
        continuer.release();
        if (echoue)
            QVERIFY(boites.toutesVenues());
        QTRY_COMPARE(popup.EstAffiche(), echoue);
    }
}

// The older job ends after the newer one.
void travaillerTest::seulLePlusRecentCompte()
{
    DernierTravail travail;
    QSemaphore continuer;
    QStringList recus;
    // Takes results and errors alike. A job that succeeds gives its result and then an empty
    // error, hence the two entries expected for the newer job and none for the older.
    const auto noter = [&](const QString &texte) { recus << texte; };
    std::atomic_bool commence = false, fini = false;
    travail.lancer<QString>(
        [&]() -> QString {
            commence = true;
            continuer.acquire();
            fini = true;
            throw Erreur("ancien");
        },
        noter, noter);
    QTRY_VERIFY(commence);
    travail.lancer<QString>([] { return "nouveau"; }, noter, noter);
    QVERIFY(travail.enCours());
    QTRY_COMPARE(recus, QStringList({"nouveau", ""}));
    QVERIFY(!travail.enCours());
    continuer.release();
    QTRY_VERIFY(fini);
    QTest::qWait(50);
    QCOMPARE(recus.size(), 2);
}

// What was asked for while one ran is done afterwards, but only the last of it.
void travaillerTest::unParUn()
{
    DernierTravail travail(DernierTravail::UnParUn);
    QSemaphore continuer;
    std::atomic_int ensemble = 0, faits = 0;
    QList<int> recus;
    bool suivant = false;
    for (int n = 1; n <= 4; ++n) {
        // Job 1 is held while 2, 3 and 4 are asked for; each replaces the one waiting, so only 1
        // and 4 run. The result of 1 is dropped as outdated, which leaves 4 alone in recus.
        travail.lancer<int>(
            [&, n] {
                if (++ensemble > 1)
                    throw Erreur("deux à la fois");
                continuer.acquire();
                --ensemble;
                ++faits;
                return n;
            },
            [&](const int &n) {
                recus << n;
                travail.lancer([] {}, [&] { suivant = true; });
            });
        if (n == 1)
            QTRY_COMPARE(ensemble.load(), 1);
    }
    // Four permits, though two jobs should run: a job too many would then finish and show in faits
    // instead of hanging.
    continuer.release(4);
    QTRY_VERIFY(suivant);
    QCOMPARE(recus, QList<int>{4});
    QCOMPARE(faits.load(), 2);
}

void travaillerTest::affichageQuiEchoue()
{
    DernierTravail travail;
    QString recu;
    travail.lancer([] {}, [] { throw Erreur("illisible"); }, [&](const QString &erreur) { recu = erreur; });
    QTRY_COMPARE(recu, "illisible");
}

void travaillerTest::couperOuDisparaitre()
{
    auto travail = std::make_unique<DernierTravail>(DernierTravail::UnParUn);
    QSemaphore commences, continuer;
    int affichages = 0;
    const auto lancer = [&] {
        travail->lancer(
            [&] {
                commences.release();
                continuer.acquire();
            },
            [&] { ++affichages; });
    };
    lancer();
    QTRY_COMPARE(commences.available(), 1);
    travail->couper();
    QVERIFY(!travail->enCours());
    lancer();
    continuer.release(2);
    QTRY_COMPARE(affichages, 1);

    lancer();
    QTRY_COMPARE(commences.available(), 3);
    // The job is still blocked here, so the destructor must not wait for it, or the test would
    // never reach the release below. The job ends later without its callback.
    travail.reset();
    continuer.release();
    QTest::qWait(50);
    QCOMPARE(affichages, 1);
}

QTEST_MAIN(travaillerTest)
#include "travaillerTest.moc"
