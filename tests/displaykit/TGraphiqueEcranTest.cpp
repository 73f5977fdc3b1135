/*
 * Drives a chart widget with mouse and keys and checks what it redraws, reports and remembers.
 * remplir gives it known curves through modifier(), the tests find the pixels to aim at in the
 * layout that dessin() returns, and signal spies count what comes out. Ticking a legend entry
 * changes the visibility of its series, which the tests follow through clicks, keys, an exported
 * picture and refills.
 */
#include "displaykit/TGraphiqueEcran.h"

#include "charts/UGraphGenerique.h"
#include "displaykit/TInfoBulleGraphique.h"

#include <QSignalSpy>
#include <QTest>

class TGraphiqueEcranTest : public QObject
{
    Q_OBJECT

private slots:
    void sourisSansRepeindre();
    void legende();
    void doubleClic();
    void cochesGardees();
    void placeBulle();
};

namespace {
void remplir(TGraphique &g, int series, int points)
{
    InitialiserGraphique(g);
    ParametrerLegende(g, c_bas, 1);
    // Series s has values from 100 * s to 100 * s + 39, so the curves never cross: point 7 of
    // series 1 is 107, far from the 7 of series 0.
    for (int s = 0; s < series; ++s) {
        TSerie *serie = CreerSeries(g, 1, gs_ligne, 3);
        serie->titre = QString("série %1").arg(s);
        for (int i = 0; i < points; ++i)
            serie->ajouter(i, 100 * s + i % 40);
    }
}
} // namespace

void TGraphiqueEcranTest::sourisSansRepeindre()
{
    TGraphiqueEcran ecran;
    remplir(ecran.modifier(), 5, 400);
    ecran.resize(800, 400);
    ecran.show();
    QVERIFY(QTest::qWaitForWindowExposed(&ecran));
    QTRY_COMPARE(ecran.nombreDessins(), 1);
    QSignalSpy survols(&ecran, &TGraphiqueEcran::OnSurvol);
    ecran.setInfoBulle([](const TGraphiqueEcran::Survol &sous) { return QString::number(sous.point.y); });
    // 400 moves, from 0, 100 to 798, 299, each with its events handled at once. Otherwise several
    // repaints could merge into one and the count would hide them.
    for (int x = 0; x < 800; x += 2) {
        QTest::mouseMove(&ecran, QPoint(x, 100 + x / 4));
        QCoreApplication::processEvents();
    }
    QVERIFY(survols.size() > 2);
    QCOMPARE(ecran.nombreDessins(), 1);

    // A new filling takes the balloon away.
    auto *bulle = ecran.findChild<TInfoBulleGraphique *>();
    QTest::mouseMove(&ecran, ecran.dessin().position(1, 7).toPoint());
    QTRY_VERIFY(!bulle->isHidden());
    ecran.modifier();
    QVERIFY(bulle->isHidden());

    // So does another size: the point is elsewhere.
    QTest::mouseMove(&ecran, ecran.dessin().position(1, 9).toPoint());
    QTRY_VERIFY(!bulle->isHidden());
    ecran.resize(700, 300);
    QTRY_VERIFY(bulle->isHidden());
}

void TGraphiqueEcranTest::legende()
{
    TGraphiqueEcran ecran;
    remplir(ecran.modifier(), 2, 5);
    ecran.resize(600, 300);
    ecran.show();
    QSignalSpy clics(&ecran, &TGraphiqueEcran::OnClickLegende), points(&ecran, &TGraphiqueEcran::OnClickSeries);
    const QPoint entree = ecran.dessin().rectLegende().toRect().topLeft() + QPoint(12, 12);
    QTest::mouseClick(&ecran, Qt::LeftButton, {}, entree);
    QVERIFY(!ecran.graphique().series[0].visible);
    QVERIFY(ecran.graphique().series[1].visible);
    QCOMPARE(clics.size(), 1);
    // The copy has a legend without boxes, and names only what it shows.
    TGraphique copie = ecran.graphique();
    copie.legende.cases = TLegende::Aucune;
    copie.series.removeFirst();
    QCOMPARE(ecran.image(), TDessinGraphique::image(copie, ecran.size()));
    // By keyboard, where there are boxes.
    QTRY_COMPARE(ecran.focusPolicy(), Qt::TabFocus);
    ecran.activateWindow();
    ecran.setFocus(Qt::TabFocusReason);
    QTRY_VERIFY(ecran.hasFocus());
    // The keys start at entry 0. Space shows series 0 again, Right goes to entry 1, and two more
    // blanks hide and show that one. With the mouse click before, that makes 1 + 3 = 4 signals.
    for (const Qt::Key touche : {Qt::Key_Space, Qt::Key_Right, Qt::Key_Space, Qt::Key_Space})
        QTest::keyClick(&ecran, touche);
    QVERIFY(ecran.graphique().series[0].visible && ecran.graphique().series[1].visible);
    QCOMPARE(clics.size(), 4);
    QTest::mouseClick(&ecran, Qt::LeftButton, {}, ecran.dessin().position(1, 2).toPoint());
    QCOMPARE(points.size(), 1);
    QCOMPARE(points[0][0].toInt(), 1);
    QCOMPARE(points[0][1].toInt(), 2);
    ecran.modifier().legende.cases = TLegende::Aucune;
    QTRY_COMPARE(ecran.focusPolicy(), Qt::NoFocus);
}

// The first click may have brought another slice to the place; curves are ticked by each.
void TGraphiqueEcranTest::doubleClic()
{
    TGraphiqueEcran ecran;
    remplir(ecran.modifier(), 2, 5);
    ecran.resize(600, 300);
    ecran.show();
    QSignalSpy coches(&ecran, &TGraphiqueEcran::OnClickLegende), points(&ecran, &TGraphiqueEcran::OnClickSeries);
    const QPoint entree = ecran.dessin().rectLegende().toRect().topLeft() + QPoint(12, 12);
    // On the curve the second press is ignored, so points gets 1. On the legend both count, so
    // coches gets 2 and the series ends up as it began.
    for (const QPoint &place : {ecran.dessin().position(1, 2).toPoint(), entree}) {
        QTest::mouseClick(&ecran, Qt::LeftButton, {}, place);
        QTest::mouseDClick(&ecran, Qt::LeftButton, {}, place);
        QTest::mouseRelease(&ecran, Qt::LeftButton, {}, place);
    }
    QCOMPARE(points.size(), 1);
    QCOMPARE(coches.size(), 2);
}

void TGraphiqueEcranTest::cochesGardees()
{
    TGraphiqueEcran ecran;
    ecran.resize(600, 300);
    // Empties the chart and fills it anew; garderCoches() then has to take away again the ticks
    // that the user had removed.
    const auto visibles = [&](int series) {
        ecran.modifier() = {};
        remplir(ecran.modifier(), series, 5);
        ecran.garderCoches();
        QList<bool> visibles;
        for (const TSerie &serie : ecran.graphique().series)
            visibles << serie.visible;
        return visibles;
    };
    QCOMPARE(visibles(2), QList<bool>({true, true}));
    const auto cliquer = [&](int entree) {
        QTest::mouseClick(&ecran, Qt::LeftButton, {}, ecran.dessin().entreesLegende()[entree].rect.center().toPoint());
    };
    cliquer(1);
    // Entry 1 is not in this filling, yet its missing tick is remembered and applies again when
    // three series are filled in.
    QCOMPARE(visibles(1), QList<bool>{true}); // as on another page
    QCOMPARE(visibles(3), QList<bool>({true, false, true}));
    cliquer(1);
    cliquer(2);
    QCOMPARE(visibles(3), QList<bool>({true, true, false}));
    ecran.oublierCoches();
    QCOMPARE(visibles(3), QList<bool>({true, true, true}));
}

void TGraphiqueEcranTest::placeBulle()
{
    const QSize taille(100, 63);
    // Centred above the point with a gap of 5: 300 - 50 = 250 and 200 - 63 - 5 = 132. At the sides
    // it keeps 10 from the edge, so 600 - 100 - 10 = 490. At y = 20 there is no room above, and it
    // goes 10 below the point, to 30.
    QCOMPARE(TInfoBulleGraphique::placer(taille, {300, 200}, 600), QRect(QPoint(250, 132), taille));
    QCOMPARE(TInfoBulleGraphique::placer(taille, {5, 200}, 600).x(), 10);
    QCOMPARE(TInfoBulleGraphique::placer(taille, {590, 20}, 600), QRect(QPoint(490, 30), taille));
}

QTEST_MAIN(TGraphiqueEcranTest)
#include "TGraphiqueEcranTest.moc"
