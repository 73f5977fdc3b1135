#include "projects/TGestionGroupesURL.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

class masquesURLTest : public QObject
{
    Q_OBJECT
private slots:
    void regle_data();
    void regle();
    void regleSQL_data() { regle_data(); }
    void regleSQL();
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
    cas(0, "*/catégorie/*", "http://a.fr/cat%C3%A9gorie/x", true);
    cas(0, " */cat%c3%a9gorie/%7E* ", "http://a.fr/catégorie/~x", true);
    cas(0, "*/cat%E9gorie/*", "http://a.fr/cat%C3%A9gorie/x", false);
    cas(0, "*/un été|中/*", "/un%20%C3%A9t%C3%A9%7C%E4%B8%AD/", true);
    cas(1, "/à%2fb%", "/%C3%A0%2Fb%", true);
    cas(1, " /a ", "/a\r\n", true);
    cas(1, "/a", "/A", false);
    cas(1, "/a_", "/ab", false);
    cas(1, "/a*", "/ab", false);
    cas(2, "*", "/a", false);
    cas(0, "http://a.fr/*", "https://a.fr/x", true); // the site has moved
    cas(1, "http://a.fr/", "https://a.fr/", true);
    cas(0, "https://a.fr/*", "http://a.fr/x", false);
}

void masquesURLTest::regle()
{
    QFETCH(int, type);
    QFETCH(QString, regle);
    QFETCH(QString, url);
    QTEST((TRegleRegroupementURL{-1, type, regle}.Tester(url)), "attendu");
}

// The statements of screens and reports test rules in the database.
void masquesURLTest::regleSQL()
{
    static BaseDeTest base;
    QFETCH(int, type);
    QFETCH(QString, regle);
    QFETCH(QString, url);
    TZeltoQuery q = base.Open({"essai", 1,
                               "SELECT commun.regleurl(commun.adressecomparee([*URL*]), "
                               "commun.adressecomparee([*REGLE*]), [*TYPE*])"},
                              Valeurs().texte("URL", url).texte("REGLE", regle).entier("TYPE", type));
    QVERIFY(q.suivante());
    QTEST(q.booleen(0), "attendu");
}

QTEST_GUILESS_MAIN(masquesURLTest)
#include "masquesURLTest.moc"
