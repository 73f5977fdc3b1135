#include "results/positions/TGestionnaireTraficEstime.h"

#include <QtTest>

class TGestionnaireTraficEstimeTest : public QObject
{
    Q_OBJECT
private slots:
    void trafic_data();
    void trafic();
};

void TGestionnaireTraficEstimeTest::trafic_data()
{
    QTest::addColumn<int>("moteur");
    QTest::addColumn<int>("volume");
    QTest::addColumn<int>("position");
    QTest::addColumn<QString>("estime");
    QTest::addColumn<QString>("potentiel");
    const auto cas = [](const char *nom, int moteur, int volume, int position, const char *estime,
                        const char *potentiel) {
        QTest::newRow(nom) << moteur << volume << position << QString(estime) << QString(potentiel);
    };
    cas("first", 53, 1000, 1, "368", "1000");
    cas("second", 53, 1000, 2, "128", "1000");
    cas("beyond 20", 53, 1000, 21, "0", "1000");
    cas("small engine", 7, 1000, 1, "7", "20");
    cas("almost nothing", 8, 50, 3, "0", "2");
    cas("a half goes down to 0", 53, 100, 13, "0", "100");
    cas("a half goes up to 2", 53, 300, 13, "2", "300");
    cas("not ranked", 53, 1000, 0, "0", "1000");
    cas("engine without weight", 1, 500, 1, "-", "-");
    cas("no searches on it", 1, 0, 1, "0", "0");
    cas("volume not known", 53, -3, 1, "-", "-");
}

void TGestionnaireTraficEstimeTest::trafic()
{
    QFETCH(int, moteur);
    QFETCH(int, volume);
    QFETCH(int, position);
    QTEST(TGestionnaireTraficEstime::TraficEstimeTexte(moteur, volume, position), "estime");
    QTEST(TGestionnaireTraficEstime::TraficPotentielTexte(moteur, volume), "potentiel");
}

QTEST_GUILESS_MAIN(TGestionnaireTraficEstimeTest)
#include "TGestionnaireTraficEstimeTest.moc"
