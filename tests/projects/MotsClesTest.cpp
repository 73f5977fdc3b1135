/*
 * Tests how a typed line such as "SEO;10" is split into keyword and weight, and how a list of
 * lines is reduced to one entry per keyword. Each data row uses the line itself as its name, which
 * the test reads back.
 */
#include "projects/TGestionnaireMotCleAnalyse.h"

#include <QtTest>

class MotsClesTest : public QObject
{
    Q_OBJECT
private slots:
    void ligne_data();
    void ligne();
    void normalise();
};

void MotsClesTest::ligne_data()
{
    QTest::addColumn<QString>("motCle");
    QTest::addColumn<qint64>("ponderation");
    const auto cas = [](const char *ligne, const char *motCle, qint64 ponderation) {
        QTest::newRow(ligne) << motCle << ponderation;
    };
    cas("SEO", "SEO", -1);
    cas("SEO;10", "SEO", 10);
    cas("seo ;\t10 ", "seo", 10);
    // A narrow no-break space, as used between thousands, doesn't end the number.
    cas("seo;12\u202F100", "seo", 12100);
    cas("seo;0", "seo", 0);
    cas("seo;-5", "seo", 0);
    cas("seo;12345678901", "seo", 100000000);
    // Small negative weights become 0, but a number this long gets the maximum, whatever its sign.
    cas("seo;-1234567890", "seo", 100000000);
    cas("seo;200000000", "seo", 100000000);
    cas("seo;0000000007", "seo", 7);
    cas(";5", "", 5);
    // If what follows the semicolon is no number, the whole line stays the keyword, with -1 for no
    // weight.
    for (const char *sansPoids : {"seo;-", "seo;", "seo;abc", "seo;1e3", "a;b;5"})
        cas(sansPoids, sansPoids, -1);
}

void MotsClesTest::ligne()
{
    const TMotCleAnalyse motCle(QTest::currentDataTag());
    QTEST(motCle.motCle, "motCle");
    QTEST(motCle.ponderation, "ponderation");
    QCOMPARE(motCle.cle, motCle.motCle.toLower());
}

void MotsClesTest::normalise()
{
    const QStringList lignes{"Été;10", " ", "été", "ÉTÉ", "seo", ";7", "SEO;9", "seo;5", "seo ", " d’eau ", "D'EAU"};
    QStringList textes;
    for (const TMotCleAnalyse &motCle : normaliserMotsCles(lignes))
        textes << motCle.VersTexte();
    // The first spelling and place are kept and the last weight given counts, 5 after 9 for "seo".
    // Lines without a weight don't erase one, and both kinds of apostrophe are the same.
    QCOMPARE(textes, (QStringList{"Été;10", "seo;5", "d’eau"}));
    // What X's keyboards, spreadsheets and web pages make of one keyword.
    const QStringList memes{"Ca\u0300 phê sữa", "cà  phe\u0302 su\u031B\u0303a", "cà\u3000phê\u00A0sữa",
                            "\u202Acà phê\u200B sữa\u202C"};
    // Combining accents, wide or doubled spaces and invisible characters must not make a second
    // keyword.
    QCOMPARE(normaliserMotsCles(memes).size(), 1);
}

QTEST_GUILESS_MAIN(MotsClesTest)
#include "MotsClesTest.moc"
