#include "projects/masquesURL.h"
#include "tests/commun/BaseDeTest.h"

#include <QRegularExpression>
#include <QtTest>

class masquesURLTest : public QObject
{
    Q_OBJECT
private slots:
    void regle_data();
    void regle();
    void regleSQL_data() { regle_data(); }
    void regleSQL();
    void vite();
    void sansRetour();
};

void masquesURLTest::regle_data()
{
    QTest::addColumn<int>("type");
    QTest::addColumn<QString>("regle");
    QTest::addColumn<QString>("url");
    QTest::addColumn<bool>("attendu");
    const auto cas = [](int type, const char *regle, const char *url, bool attendu) {
        QTest::newRow(qPrintable(QString("%1 | %2").arg(regle, url))) << type << regle << url << attendu;
    };
    cas(0, "*", "", true);
    cas(0, "*exemple*.html", "http://www.exemple.fr/a.html", true);
    cas(0, "*exemple*.html", "http://www.exemple.fr/a.html?x", false);
    cas(0, "*exemple*.html", "http://www.exemple.fr/axhtml", false);
    cas(0, "*.HTML", "/a.html", false);
    cas(0, "a*a", "a", false);
    cas(0, "a**c*", "abc", true);
    cas(0, "/a_b*", "/a_b1", true);
    cas(0, "/a_b*", "/axb1", false);
    cas(0, "/50%*", "/50%-x", true);
    cas(0, "/50%*", "/50xx", false);
    cas(0, R"(/a\*)", R"(/a\b)", true);
    cas(0, R"(/a\*)", "/a*", false);
    cas(0, R"(*\_*)", R"(/a\_b)", true);
    cas(0, R"(*\_*)", R"(/a\xb)", false);
    cas(0, "*(é)+?*", "/(é)+?", true);
    cas(1, " /a ", "/a\r\n", true);
    cas(1, "/a", "/A", false);
    cas(1, "/a_", "/ab", false);
    cas(1, "/a*", "/ab", false);
    cas(2, "*", "/a", false);
}

void masquesURLTest::regle()
{
    QFETCH(int, type);
    QFETCH(QString, regle);
    QFETCH(QString, url);
    QTEST(testerRegleURL(type, regle, url), "attendu");
}

// The statements of screens and reports test rules in the database.
void masquesURLTest::regleSQL()
{
    static BaseDeTest base;
    QFETCH(int, type);
    QFETCH(QString, regle);
    QFETCH(QString, url);
    TZeltoQuery q = base.Open({"essai", 1, "SELECT commun.regleurl([*URL*], [*REGLE*], [*TYPE*])"},
                              Valeurs().texte("URL", url).texte("REGLE", regle).entier("TYPE", type));
    QVERIFY(q.suivante());
    QTEST(q.booleen(0), "attendu");
}

void masquesURLTest::vite()
{
    QStringList urls;
    for (int i = 0; i < 200000; ++i)
        urls << QString("http://www.exemple.fr/rubrique-%1/produit_%2.html").arg(i % 50).arg(i);
    const auto mesurer = [&](const auto &tester) {
        qint64 duree = std::numeric_limits<qint64>::max();
        qsizetype trouves = 0;
        for (int essai = 0; essai < 3; ++essai) {
            QElapsedTimer montre;
            montre.start();
            trouves = std::count_if(urls.begin(), urls.end(), tester);
            duree = std::min(duree, montre.nsecsElapsed());
        }
        return std::pair(trouves, duree);
    };
    const QRegularExpression expression("^.*rubrique\\-7/.*9.*$");
    const auto [attendus, reference] = mesurer([&](const QString &url) { return expression.match(url).hasMatch(); });
    const auto [trouves, duree] = mesurer([](const QString &url) { return TesterMasqueURL(u"*rubrique-7/*9*", url); });
    QCOMPARE(trouves, attendus);
    QVERIFY2(duree <= reference, qPrintable(QString("%1 > %2").arg(duree).arg(reference)));
}

void masquesURLTest::sansRetour()
{
    const auto duree = [](int taille) {
        const QString url(taille, 'a');
        qint64 meilleure = std::numeric_limits<qint64>::max();
        for (int essai = 0; essai < 20; ++essai) {
            QElapsedTimer montre;
            montre.start();
            for (int i = 0; i < 200; ++i)
                if (TesterMasqueURL(u"*a*a*a*a*b*", url))
                    return qint64(-1);
            meilleure = std::min(meilleure, montre.nsecsElapsed());
        }
        return meilleure;
    };
    duree(2000);
    const qint64 court = duree(2000), longue = duree(4000);
    QVERIFY2(longue <= 2.5 * court, qPrintable(QString("%1 > 2.5 * %2").arg(longue).arg(court)));
}

QTEST_GUILESS_MAIN(masquesURLTest)
#include "masquesURLTest.moc"
