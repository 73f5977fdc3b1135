#include "projects/example/ProjetExemple.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_communs.h"
#include "querystores/SQL_performance.h"
#include "results/positions/RapportPositions.h"
#include "results/positions/TGAPInfoAnalytics.h"
#include "results/positions/meilleuresPositions.h"
#include "results/positions/tableauPositions.h"
#include "tests/results/positions/mesures.h"

// A large project: each step takes at most three times the one statement that it can't do without.
class EvolutionMesure : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase() { base.reset(); }
    void preparation();
    void lecture();
    void tableaux();
    void notation();

private:
    std::unique_ptr<BaseDeTest> base;
    RapportPositions::Ptr rapport;
};

void EvolutionMesure::initTestCase()
{
    base = std::make_unique<BaseDeTest>();
    semerProjet(*base, "Grand", {500, 10, 5, 24, false});
    rapport = RapportPositions::charger(*base, {1, 1, 24}, true, "Tous");
}

void EvolutionMesure::preparation()
{
    TEvoPos evolution = rapport->comparables;
    comparer(
        [&] {
            base->ExecSQL({"mesure", 2, "DELETE FROM prj1.cache_meilposprec"});
            evolution.Charger(*base, rapport->dataset, 23, false);
        },
        [&] {
            base->Open(
                {"mesure", 1, R"(SELECT idor, idmc, idurl, min("position") FROM prj1.res_pos GROUP BY 1, 2, 3)"});
        });
    QCOMPARE(evolution.lignes.size(), 25000);
}

void EvolutionMesure::lecture()
{
    comparer(
        [&] {
            const auto charge = RapportPositions::charger(*base, {1, 1, 24}, true, "Tous");
            TEvoPos evolution = charge->comparables;
            evolution.Charger(*base, charge->dataset, 23, false);
            TGAPInfoAnalytics(*base, charge->dataset, 1, evolution);
        },
        psql(*base, "SELECT * FROM prj1.cache_meilpos"));
}

// Each reads the positions anew.
void EvolutionMesure::tableaux()
{
    const auto etalon = psql(*base, "SELECT * FROM prj1.res_pos WHERE idrapport = 24");
    comparer(
        [&] {
            const CubeMeilleurePos cube(rapport->dataset, *PositionsTrouvees::charger(*base, 1, 24));
            QCOMPARE(construireGrilleMeilleuresPositions(cube, rapport->groupesMC, Axe::Moteurs, 0).lignes.size(),
                     5010);
        },
        etalon);
    comparer(
        [&] {
            RemplirTableauPositions(*rapport, *PositionsTrouvees::charger(*base, 1, 24), {0, 0, 0, {}, true});
        },
        etalon);
}

void EvolutionMesure::notation()
{
    comparer(
        [&] {
            base->ExecSQL(SQL_performance::noter_positions,
                          Valeurs()
                              .entier("IDPROJ", 1)
                              .entier("IDRAP1", 23)
                              .fragment("POIDS", SQL_communs::poids_du_rapport, projetEtRapport({1, 1, 23})));
        },
        [&] {
            base->ExecSQL({"mesure", 1, "UPDATE prj1.res_pos SET score = 0 WHERE idrapport = 24"});
        });
}

QTEST_GUILESS_MAIN(EvolutionMesure)
#include "EvolutionMesure.moc"
