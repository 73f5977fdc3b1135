#include "pictures/TFormG.h"

#include <QPainter>
#include <QTest>

// The store of a screen with one and a half pixels for each of the code's.
class DensiteTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { choisirDensite(1.5); }
    void lesTaillesRestent();
    void lesMorceauxSeJoignentPartout();
};

void DensiteTest::lesTaillesRestent()
{
    const QImage marque = FormG().getImageNommee("marque16");
    QCOMPARE(marque.size(), QSize(24, 24));
    QCOMPARE(tailleImage(marque), QSize(16, 16));
    QCOMPARE(tailleImage(FormG().getImageNommee("NAG")), QSize(5, 24));
    QCOMPARE(tailleImage(FormG().getImageNommee("NAC")), QSize(1, 24));
    QCOMPARE(tailleImage(FormG().remplirImage(101, 50, 1, Qt::white)),
             QSize(101, FormG().getHauteurImage(ii_interface_prog_CONC_C)));
}

// Translucent pieces show a gap as well as an overlap.
void DensiteTest::lesMorceauxSeJoignentPartout()
{
    QImage voile = imageVierge({1, 1});
    voile.fill(QColor(0, 0, 0, 128));
    for (int gauche = 0; gauche < 4; ++gauche) {
        for (int largeur = 1; largeur < 5; ++largeur) {
            QImage toile = imageVierge({40, 4});
            QPainter peintre(&toile);
            for (int x = gauche; x < 40; x += largeur)
                etirerImage(peintre, QRect(x, 1, largeur, 3), voile);
            peintre.end();
            for (int x = 6; x < toile.width(); ++x)
                QCOMPARE(qAlpha(toile.pixel(x, 3)), 128);
        }
    }
}

QTEST_MAIN(DensiteTest)
#include "densiteTest.moc"
