#include "collection/AllureSite.h"

#include <QtTest>

#include <map>

using namespace std::chrono_literals;
using Duree = std::chrono::milliseconds;

// A site that refuses what goes beyond its limits. All on a clock of its own.
struct SiteFictif
{
    Duree ecart = 0ms; // one request for each, as many at once as are in `reserve`
    double reserve = 0;
    int largeur = 1'000; // requests at a time
    int parSeconde = 1'000;
    Duree bannissement = 0ms; // after more than that

    bool accepte(Instant t)
    {
        if (t < finDuBan || enCours == largeur)
            return false;
        recentes.erase(recentes.begin(), std::ranges::upper_bound(recentes, t - 1s));
        recentes.push_back(t);
        if (std::ssize(recentes) > parSeconde) {
            finDuBan = t + bannissement;
            return false;
        }
        if (ecart > 0ms) {
            const double prises =
                std::max(0.0, niveau - (t - derniere) / std::chrono::duration<double, std::milli>(ecart)) + 1;
            if (prises > reserve + 1)
                return false;
            niveau = prises;
            derniere = t;
        }
        return true;
    }

    int enCours = 0;
    double niveau = 0;
    Instant derniere{}, finDuBan{};
    std::vector<Instant> recentes{};
};

struct Crawl
{
    explicit Crawl(SiteFictif site, int largeur = 5, Duree pause = 0ms) : site(site) { allure.regler(largeur, pause); }

    // Has that many pages answered, each after `duree` or half as long again.
    Duree lire(int pages, Duree duree)
    {
        const Instant debut = maintenant;
        QHash<int, int> refusDe;
        QList<int> attente;
        for (int page = 0; page < pages; ++page)
            attente += page;
        struct Requete
        {
            int page;
            Instant depart;
            bool acceptee;
        };
        std::multimap<Instant, Requete> enVol;
        while (!attente.isEmpty() || !enVol.empty()) {
            const Instant depart = attente.isEmpty() ? JAMAIS : allure.prochainDepart(int(enVol.size()));
            if (depart != JAMAIS && (enVol.empty() || depart <= enVol.begin()->first)) {
                maintenant = std::max(maintenant, depart);
                allure.partir(maintenant);
                const int page = attente.takeFirst();
                const bool acceptee = site.accepte(maintenant);
                site.enCours += acceptee;
                enVol.emplace(maintenant + (acceptee ? duree + duree / 2 * (page % 2) : 1ms),
                              Requete{page, maintenant, acceptee});
                continue;
            }
            const Requete requete = enVol.begin()->second;
            maintenant = enVol.begin()->first;
            if (requete.acceptee) {
                --site.enCours;
                allure.reussir(maintenant, requete.depart);
            } else {
                allure.refuser(maintenant, requete.depart, int(enVol.size()), 0ms);
                attente.prepend(requete.page);
                ++refus;
                refusDUnePage = std::max(refusDUnePage, ++refusDe[requete.page]);
            }
            enVol.erase(enVol.begin());
        }
        return std::chrono::duration_cast<Duree>(maintenant - debut);
    }

    SiteFictif site;
    AllureSite allure;
    Instant maintenant{1h};
    int refus = 0, refusDUnePage = 0;
};

class AllureSiteTest : public QObject
{
    Q_OBJECT
private slots:
    void trouveLaLimite_data();
    void trouveLaLimite();
    void attendCeQueLeSiteDemande();
    void retrouveSonAllure();
    void resteDouce();
};

void AllureSiteTest::trouveLaLimite_data()
{
    QTest::addColumn<SiteFictif>("site");
    QTest::addColumn<int>("largeur");
    QTest::addColumn<Duree>("duree");
    QTest::addColumn<Duree>("permise"); // what 300 pages take at the limit, or a generous time
    QTest::newRow("none") << SiteFictif{} << 5 << 10ms << 750ms;
    QTest::newRow("2 a second") << SiteFictif{.ecart = 500ms} << 5 << 2ms << 150'000ms;
    QTest::newRow("5 a second, slow pages") << SiteFictif{.ecart = 200ms} << 5 << 400ms << 60'000ms;
    QTest::newRow("10 a second") << SiteFictif{.ecart = 100ms} << 5 << 2ms << 30'000ms;
    QTest::newRow("10 a second, 20 in reserve") << SiteFictif{.ecart = 100ms, .reserve = 20} << 5 << 50ms << 28'000ms;
    QTest::newRow("2 at a time") << SiteFictif{.largeur = 2} << 5 << 100ms << 18'750ms;
    const SiteFictif garde{.parSeconde = 60, .bannissement = 10s}, severe{.parSeconde = 20, .bannissement = 60s};
    QTest::newRow("a ban of 10 s after 60 in a second") << garde << 5 << 2ms << 50'000ms;
    QTest::newRow("the same, asked one at a time") << garde << 1 << 2ms << 50'000ms;
    QTest::newRow("a ban of a minute after 20 in a second") << severe << 5 << 20ms << 100'000ms;
}

void AllureSiteTest::trouveLaLimite()
{
    QFETCH(SiteFictif, site);
    QFETCH(int, largeur);
    QFETCH(Duree, duree);
    QFETCH(Duree, permise);
    Crawl crawl(site, largeur);
    const Duree prise = crawl.lire(300, duree);
    QVERIFY2(prise <= permise * 13 / 10, qPrintable(QString("%1 ms").arg(prise.count())));
    QVERIFY2(crawl.refus <= 15, qPrintable(QString::number(crawl.refus)));
}

void AllureSiteTest::attendCeQueLeSiteDemande()
{
    AllureSite allure;
    allure.regler(5, 0ms);
    Instant t{1h};
    allure.partir(t);
    allure.refuser(t + 1ms, t, 2, 7s);
    QCOMPARE(allure.prochainDepart(0), t + 1ms + 7s);
    allure.refuser(t + 2ms, t, 1, 0ms); // left before it knew
    QCOMPARE(allure.prochainDepart(0), t + 1ms + 7s);
    QCOMPARE(allure.prochainDepart(1), JAMAIS); // alone, until an answer comes

    Duree attente = 0ms;
    for (int fois = 0; fois < 10; ++fois) {
        allure.partir(t = allure.prochainDepart(0));
        allure.refuser(t, t, 1, 0ms);
        const auto suivante = std::chrono::duration_cast<Duree>(allure.prochainDepart(0) - t);
        QVERIFY(fois == 0 || suivante == std::min<Duree>(2 * attente, 60s));
        attente = suivante;
    }
    QCOMPARE(allure.debutDesRefus(), Instant{1h} + 1ms);
}

// A trouble that is over doesn't slow the rest of a long crawl.
void AllureSiteTest::retrouveSonAllure()
{
    Crawl crawl({.ecart = 500ms});
    crawl.lire(50, 10ms);
    crawl.site.ecart = 0ms;
    crawl.lire(400, 10ms);
    QVERIFY(crawl.lire(1'000, 10ms) < 10s);
}

void AllureSiteTest::resteDouce()
{
    Crawl crawl({.ecart = 3s}, 1, 2s);
    QVERIFY(crawl.lire(20, 10ms) >= 60s);
    crawl.site.ecart = 0ms;
    crawl.lire(200, 10ms);
    QVERIFY(crawl.lire(10, 10ms) >= 20s);
}

QTEST_APPLESS_MAIN(AllureSiteTest)
#include "AllureSiteTest.moc"
