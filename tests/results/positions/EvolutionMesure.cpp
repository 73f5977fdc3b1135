#include "projects/example/ProjetExemple.h"
#include "querystores/SQL_performance.h"
#include "results/positions/RapportPositions.h"
#include "results/positions/TGAPInfoAnalytics.h"
#include "tests/support/BaseDeTest.h"

#include <QElapsedTimer>
#include <QProcess>
#include <QtTest>

#include <functional>

// A large project: each step takes at most three times the one statement that it can't do without.
class EvolutionMesure : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase() { base.reset(); }
    void preparation();
    void lecture();
    void notation();

private:
    // The best of five, in milliseconds.
    static double duree(const std::function<void()> &action)
    {
        double meilleure = 1e9;
        for (int i = 0; i < 5; ++i) {
            QElapsedTimer chrono;
            chrono.start();
            action();
            meilleure = std::min(meilleure, chrono.nsecsElapsed() / 1e6);
        }
        return meilleure;
    }
    void comparer(const std::function<void()> &action, const std::function<void()> &autre)
    {
        const double reference = duree(autre), notre = duree(action);
        qInfo("%.0f ms against %.0f ms", notre, reference);
        QVERIFY(notre <= 3 * reference);
    }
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
            TGAPInfoAnalytics(*base, 1, 1, evolution);
        },
        [&] {
            const ParamsConnexion &p = base->params();
            QProcess psql;
            psql.setStandardOutputFile(QProcess::nullDevice());
            psql.start("psql", {QString("postgresql://%1:%2@%3:%4/%5?sslmode=require")
                                    .arg(p.utilisateur, p.motDePasse, p.hote)
                                    .arg(p.port)
                                    .arg(p.base),
                                "-c", "SELECT * FROM prj1.cache_meilpos"});
            QVERIFY(psql.waitForFinished() && psql.exitCode() == 0);
        });
}

void EvolutionMesure::notation()
{
    comparer([&] { base->ExecSQL(SQL_performance::noter_positions, Valeurs().entier("IDPROJ", 1).entier("IDR", 23)); },
             [&] {
                 base->ExecSQL({"mesure", 1, "UPDATE prj1.res_pos SET score = 0 WHERE idrapport = 24"});
             });
}

QTEST_GUILESS_MAIN(EvolutionMesure)
#include "EvolutionMesure.moc"
