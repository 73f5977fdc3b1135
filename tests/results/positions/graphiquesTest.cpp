#include "results/positions/graphiques.h"

#include "charts/TDessinGraphique.h"
#include "projects/chargement.h"
#include "projects/example/ProjetExemple.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

static const QDateTime MAINTENANT(QDate(2019, 1, 10), QTime(9, 0));

// Charts over the reports of the example project: 12/12, 02/01 and 09/01.
class graphiquesTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase() { base.reset(); }
    void etiquettes_data();
    void etiquettes();
    void courbes();
    void parMoteur();
    void choixDesCourbes();
    void nombreDePositions();
    void requeteEchouee();
    void scoreIncomplet();
    void scoreUnSite();
    void visites();
    void sansRapport();

private:
    TEvoPosGestionGraph charger(const QStringList &motsCles, int nbMois = 0);
    std::unique_ptr<BaseDeTest> base;
    TdatasetOR dataset;
};

void graphiquesTest::initTestCase()
{
    base = std::make_unique<BaseDeTest>();
    semerProjet(*base, "Essai", {}, MAINTENANT);
    Charger_Rapport(*base, {1, 1, 3}, dataset);
}

TEvoPosGestionGraph graphiquesTest::charger(const QStringList &motsCles, int nbMois)
{
    TEvoPosGestionGraph courbes;
    for (const Tindmc &motCle : dataset.motsCles)
        if (motsCles.contains(motCle.mc))
            courbes.AjouterEtudie(motCle.id, motCle.mc, GenreCourbe::MotsCles);
    courbes.Charger(*base, {1, 1}, GenreCourbe::MotsCles, {dataset.urls[0].id, 53, -1}, nbMois, MAINTENANT.date());
    return courbes;
}

void graphiquesTest::etiquettes_data()
{
    QTest::addColumn<int>("profondeur");
    QTest::addColumn<QList<double>>("valeurs");
    QTest::newRow("25") << 25 << QList<double>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 20};
    QTest::newRow("100") << 100 << QList<double>{1, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100};
    QTest::newRow("350") << 350 << QList<double>{1, 10, 100, 200, 300};
    QTest::newRow("too deep") << 5000 << QList<double>{};
}

void graphiquesTest::etiquettes()
{
    QFETCH(int, profondeur);
    QTEST(etiquettesPositions(profondeur), "valeurs");
}

// The line has a gap where the site wasn't ranked; a dashed one drops to the foot of the chart and comes back.
void graphiquesTest::courbes()
{
    const TEvoPosGestionGraph courbes = charger({"casque <b>enfant</b>", "vélo à 50%"});
    QCOMPARE(courbes.rapports().size(), 3);
    QCOMPARE(courbes.rapports().last().prof, 100);
    TGraphique g;
    initGraphEvolutionPositions(g);
    for (bool zoom : {true, false}) {
        reglerAxesEvolutionPositions(g, courbes, 0, zoom, 100, 0, MAINTENANT);
        QCOMPARE(g.series.size(), 1 + 2 * 2); // "HORS LIMITES", then both lines of each curve
        const int casque = g.series[1].titre.startsWith("casque") ? 1 : 3;
        const TSerie &suite = g.series[casque], &chute = g.series[casque + 1];
        QCOMPARE(suite.points[1].y, 8.0);
        QVERIFY(suite.points[2].trou && !suite.points[0].trou);
        QVERIFY(chute.points[0].trou && chute.tirets && !chute.dansLegende);
        QCOMPARE(chute.points[1].y, 8.0);
        QCOMPARE(chute.points[2].y, zoom ? 120.0 : 105.0);
    }
    QVERIFY(!TDessinGraphique::image(g, {600, 300}).isNull());
    QCOMPARE(charger({"vélo à 50%"}, 1).rapports().size(), 2 + 1); // a month ago was 10/12
}

// What reports show of all engines at once is what the screen shows of each, failed requests too.
void graphiquesTest::parMoteur()
{
    for (int nbMois : {0, 1}) {
        const int site = dataset.urls[1].id;
        const QList<TEvoPosGestionGraph> tous =
            TEvoPosGestionGraph::ChargerParMoteur(*base, dataset, {1, 1}, site, nbMois, MAINTENANT.date());
        QCOMPARE(tous.size(), dataset.moteurs.size());
        QSet<int> rangs;
        for (int moteur = 0; moteur < tous.size(); ++moteur) {
            TEvoPosGestionGraph seul;
            for (const Tindmc &motCle : dataset.motsCles)
                seul.AjouterEtudie(motCle.id, motCle.mc, GenreCourbe::MotsCles);
            seul.Charger(*base, {1, 1}, GenreCourbe::MotsCles, {site, dataset.moteurs[moteur].id}, nbMois,
                         MAINTENANT.date());
            QCOMPARE(tous[moteur].etudies().size(), seul.etudies().size());
            QCOMPARE(tous[moteur].rapports().size(), seul.rapports().size());
            for (int i = 0; i < seul.etudies().size(); ++i)
                for (int j = 0; j < seul.rapports().size(); ++j) {
                    QCOMPARE(tous[moteur].position(i, j), seul.position(i, j));
                    rangs << seul.position(i, j);
                }
        }
        QVERIFY(rangs.size() > 3 && rangs.contains(TEvoPosGestionGraph::Inconnue));
    }
}

void graphiquesTest::choixDesCourbes()
{
    TEvoPosGestionGraph courbes = charger({"vélo à 50%", "antivol U"});
    const int id = courbes.etudies().first().id;
    courbes.RetirerCourbe(id, GenreCourbe::MotsCles);
    QVERIFY(!courbes.EstAffichee(id));
    courbes.AjouterEtudie(53, "Google", GenreCourbe::Moteurs);
    QVERIFY(courbes.RestaurerCourbes(GenreCourbe::MotsCles));
    QCOMPARE(courbes.etudies().size(), 1);
    courbes.Recharger(GenreCourbe::MotsCles);
    QVERIFY(!courbes.RestaurerCourbes(GenreCourbe::MotsCles));
    QVERIFY(courbes.RestaurerCourbes(GenreCourbe::Moteurs));
    QCOMPARE(TEvoPosGestionGraph::ProfondeurRapport(*base, {1, 1, 3}), 100);
    QCOMPARE(TEvoPosGestionGraph::ProfondeurRapport(*base, {1, 1, 99}), 0);
}

void graphiquesTest::nombreDePositions()
{
    TNbPosGestionGraph nombres;
    TNbPosGestionGraph::Filtre filtre;
    filtre.posFin = 2;
    nombres.Charger(*base, dataset, {1, 1}, filtre, MAINTENANT.date());
    QCOMPARE(nombres.nombre(0, 2), 4);
    QCOMPARE(nombres.nombre(1, 2), 0);
    const TListeMC vide;
    filtre.groupe = &vide;
    nombres.Charger(*base, dataset, {1, 1}, filtre, MAINTENANT.date());
    QCOMPARE(nombres.nombre(0, 2), 0);
    TGraphique g;
    initGraphNbPositions(g);
    remplirGraphNbPositions(g, nombres, dataset, 0, MAINTENANT);
    QCOMPARE(g.axe(c_gauche).titre, "Nombre de 1ères positions");
    QVERIFY(g.series[0].points[2].trou);
    // The title goes by the ranks.
    for (const auto &[debut, fin, titre] :
         {std::tuple(1, 11, "Nombre de TOP 10"), {4, 11, "Nombre de TOP positions"}}) {
        nombres.Charger(*base, dataset, {1, 1}, {nullptr, -1, debut, fin}, MAINTENANT.date());
        remplirGraphNbPositions(g, nombres, dataset, 0, MAINTENANT);
        QCOMPARE(g.axe(c_gauche).titre, titre);
    }
    // A request has failed on another engine than 53.
    QVERIFY(g.series[0].points[2].incertain && !g.series[0].points[1].incertain);
    nombres.Charger(*base, dataset, {1, 1}, {nullptr, 53}, MAINTENANT.date());
    QVERIFY(!nombres.rapports()[2].incomplet);
}

// In the last report the request for that keyword failed on engine 7.
void graphiquesTest::requeteEchouee()
{
    const int casque = std::ranges::find(dataset.motsCles, "casque <b>enfant</b>", &Tindmc::mc)->id;
    const auto tracer = [&] {
        TEvoPosGestionGraph courbes;
        for (int moteur : {7, 53})
            courbes.AjouterEtudie(moteur, {}, GenreCourbe::Moteurs);
        courbes.Charger(*base, {1, 1}, GenreCourbe::Moteurs, {dataset.urls[0].id, -1, casque}, 0);
        TGraphique g;
        initGraphEvolutionPositions(g);
        reglerAxesEvolutionPositions(g, courbes, 0, true, 100, 0, MAINTENANT);
        return g.series;
    };
    QList<TSerie> series = tracer();
    QCOMPARE(series[1].points.size(), 2);
    QVERIFY(std::ranges::all_of(series[2].points, &TPointGraphique::trou));
    QCOMPARE(series[4].points[2].y, 120.0); // on the other engine it is really gone

    // Between two good reports the line joins them.
    base->ExecSQL({"essai", 1, "UPDATE prj1.rapports SET date = date - interval '10 days' WHERE id = 3"});
    series = tracer();
    base->ExecSQL({"essai", 1, "UPDATE prj1.rapports SET date = date + interval '10 days' WHERE id = 3"});
    QCOMPARE(series[1].points.size(), 2);
    QVERIFY(std::ranges::none_of(series[1].points, &TPointGraphique::trou));
}

// The score of an incomplete report keeps its point, and the line goes straight on above it.
void graphiquesTest::scoreIncomplet()
{
    TGraphique g;
    initGraphScore(g, false);
    remplirGraphScoreEvolution(
        g, dataset, 0, dataset.urls[0].id,
        {{1, MAINTENANT, {80}}, {2, MAINTENANT.addDays(7), {20}, true}, {3, MAINTENANT.addDays(14), {80}}});
    QCOMPARE(g.series[0].points[1].y, 20.0);
    const QImage image = TDessinGraphique::image(g, {600, 300});
    int rangees = 0; // that the colour crosses between the first two points
    for (int y = 0; y < 60; ++y)
        rangees += image.pixelColor(200, y) == g.series[0].couleur;
    QVERIFY(rangees > 0);
}

void graphiquesTest::scoreUnSite()
{
    TdatasetOR unSite;
    unSite.urls = {dataset.urls[1]};
    TTabPositionnement_Score scores{{3, MAINTENANT, {1.256}}};
    TGraphique g;
    initGraphScore(g, true);
    remplirGraphScoreEvolution(g, unSite, 0, -1, scores);
    QCOMPARE(g.axe(c_gauche).format, "#,##0.00#");
    scores.append({4, MAINTENANT.addDays(7), {2}});
    remplirGraphScoreEvolution(g, unSite, 0, -1, scores);
    QCOMPARE(g.axe(c_gauche).format, "#,##0");
    remplirGraphScoreEvolution(g, dataset, 1, -1, scores);
    QCOMPARE(g.series.size(), 2);
    QCOMPARE(g.series[0].titre, dataset.urls[1].url);
}

void graphiquesTest::visites()
{
    TEvoPosGestionGraph courbes;
    courbes.AjouterEtudie(dataset.urls[0].id, dataset.urls[0].url, GenreCourbe::Sites);
    int motCle = -1;
    for (const Tindmc &mc : dataset.motsCles)
        if (mc.mc == "vélo électrique")
            motCle = mc.id;
    courbes.Charger(*base, {1, 1}, GenreCourbe::Sites, {-1, 53, motCle}, 0, MAINTENANT.date());
    const auto semaines = TGAPEvoMC(*base, 1, 53, motCle, dataset.urls[0].id);
    TGraphique g;
    initGraphEvolutionAnalytics(g);
    remplirGraphEvolutionAnalytics(g, courbes, semaines, MesureAnalytics::Visites, 100, 0, MAINTENANT);
    const TSerie &aire = g.series[1];
    QVERIFY(aire.escalier);
    QCOMPARE(aire.titre, "Visites hebdomadaires");
    // The first report is of 12 December: weeks from seven days before it on, the oldest ten days from the edge.
    QCOMPARE(dateGraphique(aire.points[0].x).date(), QDate(2018, 12, 10));
    QCOMPARE(dateGraphique(*g.axe(c_bas).minimum).date(), QDate(2018, 11, 30));
    QCOMPARE(g.series[2].points.last().y, 1.0);

    // Visits that are known since yesterday hide none of the older reports.
    for (int mois : {0, 12}) {
        remplirGraphEvolutionAnalytics(g, courbes, semaines.last(1), MesureAnalytics::Visites, 100, mois, MAINTENANT);
        QVERIFY(*g.axe(c_bas).minimum < jourGraphique(courbes.rapports().first().date));
    }
}

void graphiquesTest::sansRapport()
{
    TGraphique g;
    initGraphEvolutionPositions(g);
    reglerAxesEvolutionPositions(g, {}, 0, true, 100, 0);
    initGraphEvolutionAnalytics(g);
    remplirGraphEvolutionAnalytics(g, {}, {}, MesureAnalytics::Visites, 100, 12);
    QVERIFY(g.series.isEmpty());
    QVERIFY(!TDessinGraphique::image(g, {600, 300}).isNull());
}

QTEST_MAIN(graphiquesTest)
#include "graphiquesTest.moc"
