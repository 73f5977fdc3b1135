#include "displaykit/TthreadCalculDeporter.h"

#include "platform/Erreur.h"

#include <QSemaphore>
#include <QTest>
#include <QThread>

class TthreadCalculDeporterTest : public QObject
{
    Q_OBJECT

private slots:
    void etapes();
    void erreurRapportee_data();
    void erreurRapportee();
    void ecranDisparuOuRecharge();
    void quatreALaFois();
    void finDuProgramme();
};

void TthreadCalculDeporterTest::etapes()
{
    QObject ecran;
    QString suite;
    const auto *principal = QThread::currentThread();
    TthreadCalculDeporter::lancer(&ecran, {[&] { suite += 'p'; },
                                           [&] { suite += QThread::currentThread() == principal ? '?' : 'c'; },
                                           [&] { suite += 'a'; },
                                           [&](const QString &erreur) { suite += erreur + 'f'; },
                                           {}});
    QCOMPARE(suite, "");
    QTRY_COMPARE(suite, "pcaf");

    int resultat = 0;
    TthreadCalculDeporter::lancer<int>(
        &ecran, [] { return 42; }, [&](const int &r) { resultat = r; });
    QTRY_COMPARE(resultat, 42);
}

void TthreadCalculDeporterTest::erreurRapportee_data()
{
    QTest::addColumn<int>("etape");
    QTest::addColumn<QString>("faites");
    QTest::newRow("préparation") << 0 << "p";
    QTest::newRow("calcul") << 1 << "pc";
    QTest::newRow("affichage") << 2 << "pca";
}

void TthreadCalculDeporterTest::erreurRapportee()
{
    QFETCH(int, etape);
    QObject ecran;
    QString faites, erreur;
    const auto faire = [&](int numero) {
        return [&, numero] {
            faites += "pca"[numero];
            if (numero == etape)
                throw Erreur("rien ne va");
        };
    };
    TthreadCalculDeporter::lancer(&ecran, {faire(0), faire(1), faire(2), [&](const QString &e) { erreur = e; }, {}});
    QTRY_COMPARE(erreur, "rien ne va");
    QTEST(faites, "faites");
}

void TthreadCalculDeporterTest::ecranDisparuOuRecharge()
{
    auto ecran = std::make_unique<QObject>();
    bool affiche = false;
    QSemaphore commence, continuer;
    const auto lancer = [&](std::function<void(const QString &)> fin, std::function<bool()> perime) {
        TthreadCalculDeporter::lancer(ecran.get(), {{},
                                                    [&] {
                                                        commence.release();
                                                        continuer.acquire();
                                                    },
                                                    [&] { affiche = true; },
                                                    std::move(fin),
                                                    std::move(perime)});
        QTRY_COMPARE(commence.available(), 1);
        commence.acquire();
    };
    int chargement = 1;
    bool fini = false;
    lancer([&](const QString &) { fini = true; }, [&, ancien = chargement] { return ancien != chargement; });
    chargement = 2;
    continuer.release();
    QTRY_VERIFY(fini);
    QVERIFY(!affiche);

    lancer({}, {});
    ecran.reset();
    continuer.release();
    QTest::qWait(50);
    QVERIFY(!affiche);
}

void TthreadCalculDeporterTest::quatreALaFois()
{
    QObject ecran;
    std::atomic_int ensemble{0}, maximum{0}, finis{0};
    for (int i = 0; i < 12; ++i) {
        TthreadCalculDeporter::lancer(&ecran, {{},
                                               [&] {
                                                   maximum = std::max<int>(maximum, ++ensemble);
                                                   QThread::msleep(20);
                                                   --ensemble;
                                               },
                                               {},
                                               [&](const QString &) { ++finis; },
                                               {}});
    }
    QTRY_COMPARE(finis.load(), 12);
    QVERIFY(maximum <= 4);
}

// The last one: nothing starts afterwards.
void TthreadCalculDeporterTest::finDuProgramme()
{
    QObject ecran;
    std::atomic_bool commence{false}, interrompu{false};
    TthreadCalculDeporter::lancer(&ecran, [&] {
        commence = true;
        const QDeadlineTimer limite(5000);
        while (!interrompu && !limite.hasExpired())
            interrompu = QThread::currentThread()->isInterruptionRequested();
    });
    QTRY_VERIFY(commence);
    TthreadCalculDeporter::terminer();
    QVERIFY(interrompu);
}

QTEST_MAIN(TthreadCalculDeporterTest)
#include "TthreadCalculDeporterTest.moc"
