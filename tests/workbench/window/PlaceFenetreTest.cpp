#include "workbench/window/PlaceFenetre.h"
#include "tests/support/Affichage.h"

#include <QApplication>
#include <QTest>

// A window on a display of its own, whose screen changes.
class PlaceFenetreTest : public QObject
{
    Q_OBJECT

private slots:
    void unEcranPlusPetitPuisLeSien();
};

static void choisirEcran(const char *mode)
{
    Affichage::demander("xrandr", {"--output", "screen", "--mode", mode});
}

void PlaceFenetreTest::unEcranPlusPetitPuisLeSien()
{
    QWidget fenetre(nullptr, Qt::Window | Qt::FramelessWindowHint);
    new PlaceFenetre(&fenetre, {600, 400});
    fenetre.show();
    QVERIFY(QTest::qWaitForWindowExposed(&fenetre));
    const QString id = QString::number(fenetre.winId());
    const auto place = [&] { return Affichage::place(id); };
    QCOMPARE(place(), QRect(400, 300, 600, 400));
    const auto deplacer = [&](int x, int y) {
        Affichage::demander("xdotool", {"windowmove", id, QString::number(x), QString::number(y)});
        QTRY_COMPARE(place().topLeft(), QPoint(x, y));
        QTest::qWait(1000); // by then it is his own place
    };
    Affichage::demander("xdotool", {"windowsize", id, "900", "700"});
    deplacer(450, 280);

    choisirEcran("petit");
    QTRY_COMPARE(place(), QRect(0, 0, 800, 600));
    choisirEcran("1400x1000");
    QTRY_COMPARE(place(), QRect(450, 280, 900, 700));

    // What he moves there stays, but its size was the screen's.
    choisirEcran("petit");
    QTRY_COMPARE(place(), QRect(0, 0, 800, 600));
    deplacer(20, 10);
    choisirEcran("1400x1000");
    QTRY_COMPARE(place(), QRect(20, 10, 900, 700));

    fenetre.showMaximized();
    for (const auto &[mode, taille] : {std::pair("1400x1000", QSize(1400, 1000)), {"moindre", {500, 300}}}) {
        choisirEcran(mode);
        QTRY_COMPARE(place(), QRect(QPoint(), taille));
    }
}

int main(int argc, char **argv)
{
    const Affichage affichage;
    // The clock and the pulses of a real screen don't matter.
    for (const auto &[mode, largeur, hauteur] : {std::tuple("petit", "800", "600"), {"moindre", "500", "300"}}) {
        Affichage::demander("xrandr", {"--newmode", mode, "30", largeur, largeur, largeur, largeur, hauteur, hauteur,
                                       hauteur, hauteur});
        Affichage::demander("xrandr", {"--addmode", "screen", mode});
    }
    const QApplication application(argc, argv);
    PlaceFenetreTest test;
    return QTest::qExec(&test, argc, argv);
}

#include "PlaceFenetreTest.moc"
