#include "projects/example/ProjetExemple.h"
#include "results/positions/TGAPPerformanceGlobal.h"
#include "results/positions/scores.h"
#include "tests/results/positions/mesures.h"

// Years of data: some 2.5 million positions.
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

QTEST_GUILESS_MAIN(AnneesMesure)
#include "AnneesMesure.moc"
