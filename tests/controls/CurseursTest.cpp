#include "controls/TZeltoRangeSelect.h"
#include "controls/TZeltoTrackBar.h"

#include <QSignalSpy>
#include <QTest>

class CurseursTest : public QObject
{
    Q_OBJECT

    static QPoint sur(const PisteCurseurs &piste, int valeur) { return {qRound(piste.abscisse(valeur)), 10}; }
    static void glisser(PisteCurseurs &piste, const QList<int> &valeurs)
    {
        QTest::mousePress(&piste, Qt::LeftButton, {}, sur(piste, valeurs.first()));
        for (int valeur : valeurs.mid(1))
            QTest::mouseMove(&piste, sur(piste, valeur));
        QTest::mouseRelease(&piste, Qt::LeftButton, {}, sur(piste, valeurs.last()));
    }

private slots:
    void bornes()
    {
        TZeltoTrackBar curseur;
        curseur.Setmin(200);
        QCOMPARE(curseur.min(), 0);
        curseur.Setmin(30);
        QCOMPARE(curseur.valeur(), 30);

        TZeltoRangeSelect intervalle;
        intervalle.Setvaleur1(70);
        QCOMPARE(intervalle.valeur1(), 50);
        intervalle.Setvaleur2(10);
        QCOMPARE(intervalle.valeur2(), 50);
        intervalle.Setmin(200); // a track without length
        QCOMPARE(intervalle.valeur1(), 100);
        intervalle.SetnbLegend(1);
        intervalle.SetnbInterval(0);
        QVERIFY(!intervalle.grab().isNull());
    }

    void souris()
    {
        TZeltoTrackBar curseur;
        QSignalSpy change(&curseur, &TZeltoTrackBar::onchange);
        glisser(curseur, {80});
        QCOMPARE(curseur.valeur(), 80);
        QCOMPARE(change.size(), 1);
        glisser(curseur, {80, 40, 80});
        QCOMPARE(curseur.valeur(), 80);
        glisser(curseur, {80, 150});
        QCOMPARE(curseur.valeur(), 100);

        TZeltoRangeSelect intervalle;
        const auto valeurs = [&] { return QList{intervalle.valeur1(), intervalle.valeur2()}; };
        glisser(intervalle, {30}); // the nearer one jumps
        QCOMPARE(valeurs(), QList({30, 50}));
        glisser(intervalle, {30, 90});
        QCOMPARE(valeurs(), QList({50, 50}));
        glisser(intervalle, {50, 60}); // the upper one lies on top
        QCOMPARE(valeurs(), QList({50, 60}));
    }
};

QTEST_MAIN(CurseursTest)
#include "CurseursTest.moc"
