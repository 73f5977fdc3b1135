#include "modules/siteaudit/lists/GrilleEntiere.h"

#include <QtTest>

class GrilleEntiereTest : public QObject
{
    Q_OBJECT

    static ListeEntiere::Ptr liste(const QList<QStringList> &lignes)
    {
        return ListeEntiere::de({"Ancre", "Liens"}, lignes, [](const QStringList &ligne) { return ligne; });
    }

private slots:
    // Rows keep their numbers, by which a click finds what they stand for.
    void tri()
    {
        using Ordre = std::vector<int>;
        GrilleEntiere grille;
        grille.setLignesFixes(1);
        grille.setTriable(true);
        grille.remplir(liste({{"zèbre", "9"}, {"", "100"}, {"École", "10"}}));
        grille.resize(400, 300);
        grille.show();
        const auto cliquer = [&](int colonne) {
            QTest::mouseClick(grille.viewport(), Qt::LeftButton, {}, grille.rectangleCellule(colonne, 0).center());
            return grille.lignesAffichees();
        };
        QCOMPARE(grille.lignesAffichees(), (Ordre{1, 2, 3}));
        QCOMPARE(cliquer(0), (Ordre{3, 1, 2}));
        QCOMPARE(cliquer(1), (Ordre{1, 3, 2}));
        QCOMPARE(cliquer(1), (Ordre{2, 3, 1}));

        grille.remplir(liste({}));
        QCOMPARE(grille.lignesAffichees(), Ordre());
        grille.remplir(liste({{"a", "1"}, {"b", "2"}}));
        grille.retrier(); // as its table manager does after a filling
        QCOMPARE(grille.lignesAffichees(), (Ordre{2, 1}));
        QVERIFY(grille.colonneTri() == 1 && grille.triDescendant());
    }
};

QTEST_MAIN(GrilleEntiereTest)
#include "GrilleEntiereTest.moc"
