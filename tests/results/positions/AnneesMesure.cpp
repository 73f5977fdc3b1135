#include "projects/example/ProjetExemple.h"
#include "querystores/SQL_collecte.h"
#include "results/positions/TGAPPerformanceGlobal.h"
#include "results/positions/scores.h"
#include "tests/results/positions/mesures.h"

// Years of data: some 2.5 million positions, and 300,000 known domains.
class AnneesMesure : public QObject
{
    Q_OBJECT

    static double uneFois(const std::function<void()> &action)
    {
        QElapsedTimer chrono;
        chrono.start();
        action();
        return chrono.nsecsElapsed() / 1e6;
    }
    double charger(const FiltreScore &filtre)
    {
        return uneFois([&] {
            TTabPositionnement_Score scores = ChargerRapportsScores(*base, rapport->ids);
            ChargerScoresVisibilite(*base, rapport->ids, filtre, rapport->dataset, scores);
            QVERIFY(scores.last().scores[0] > 0);
        });
    }

    std::unique_ptr<BaseDeTest> base;
    RapportPositions::Ptr rapport;

private slots:
    void initTestCase();
    void cleanupTestCase() { base.reset(); }
    void scores();
    void concurrents();
};

void AnneesMesure::initTestCase()
{
    base = std::make_unique<BaseDeTest>();
    const ProjetSeme projet = semerProjet(*base, "Grand",
                                          {.motsCles = 500,
                                           .moteurs = 10,
                                           .sites = 5,
                                           .rapports = 120,
                                           .rapportsLiens = 1,
                                           .autresRapports = 1,
                                           .groupes = 200});
    IdsRapport ids = projet.analyses.first().ids;
    ids.rapport = projet.analyses.first().rapports.last();
    ChargerRapportsScores(*base, ids); // scores each result, which takes far longer
    base->ExecSQL({"mesure", 1, "VACUUM (FULL, ANALYZE) prj1.res_pos"});
    rapport = RapportPositions::charger(*base, ids, true, "Tous");
}

// Without sums, as after an upgrade, within 1.5 times a bare sum; with them at once. A page group first looks for its
// pages.
void AnneesMesure::scores()
{
    const double etalon =
        duree(psql(*base, "SELECT idrapport, idurl, sum(score) FROM prj1.res_pos GROUP BY 1, 2 ORDER BY 1, 2"));
    const auto comparer = [&](const char *nom, const FiltreScore &filtre, double auPlus) {
        double premiere = 1e9;
        for (int i = 0; i < 3; ++i) {
            base->ExecSQL({"mesure", 2, "DELETE FROM prj1.cache_scores WHERE (idgmc, idgurl) <> (-1, -1)"});
            if (filtre.groupeMC == FiltreScore::Tous && filtre.groupeURL == FiltreScore::Tous)
                base->ExecSQL({"mesure", 3, "DELETE FROM prj1.cache_scores"});
            premiere = std::min(premiere, charger(filtre));
        }
        const double autre = duree([&] { charger(filtre); });
        qInfo("%s: %.0f ms, then %.0f ms, against %.0f ms", nom, premiere, autre, etalon);
        QVERIFY(premiere <= auPlus * etalon);
        QVERIFY(autre <= 0.25 * etalon);
    };
    comparer("all", {}, 1.5);
    comparer("one group", {-1, 5, -1}, 1.5);
    comparer("no group", {-1, FiltreScore::SansGroupe, -1}, 1.5);
    comparer("one page group", {-1, -1, 5}, 2);
    comparer("no group, one page group", {53, FiltreScore::SansGroupe, 5}, 2);

    const double performance = duree([&] { TGAPPerformanceGlobal(*base, *rapport, 4); });
    qInfo("performance: %.0f ms", performance);
    QVERIFY(performance <= 0.5 * etalon);
}

// The closing of a report with 50,000 results.
void AnneesMesure::concurrents()
{
    base->ExecSQL({"mesure", 4, R"(
        INSERT INTO prj1.src_urldom (nomdomaine) SELECT 'http://www.domaine-' || n || '.example' FROM generate_series(1, 300000) n;
        INSERT INTO prj1.src_urldet (url)
        SELECT 'http://www.domaine-' || n % 300000 || '.example/' || n FROM generate_series(1, 1000000) n;
        INSERT INTO prj1.res_leadtmp (idrapport, "position", idor, idmc, url, urldet)
        SELECT 9001, p, o, m, 'http://www.domaine-' || n || '.example', 'http://www.domaine-' || n || '.example/' || m * 997
        FROM generate_series(1, 500) m, generate_series(1, 10) o, generate_series(1, 10) p,
             LATERAL (SELECT (m * 977 + o * 131 + p * 17) % 310000 AS n) D)"});
    const double etalon = duree(
        psql(*base, "SELECT lower(regexp_replace(nomdomaine, '^https?://', '')) FROM prj1.src_urldom GROUP BY 1"));
    const double notre = uneFois([&] {
        base->ExecSQL(SQL_collecte::convertir_concurrents, Valeurs().entier("IDPROJET", 1).entier("IDRAPPORT", 9001));
    });
    qInfo("%.0f ms against %.0f ms", notre, etalon);
    QCOMPARE(base->nombre("SELECT count(*) FROM prj1.res_lead WHERE idrapport = 9001"), 50'000);
    QVERIFY(notre <= 5 * etalon);
}

QTEST_GUILESS_MAIN(AnneesMesure)
#include "AnneesMesure.moc"
