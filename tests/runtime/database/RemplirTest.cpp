#include "runtime/database/remplir.h"
#include "platform/Erreur.h"

#include <QtTest>

class RemplirTest : public QObject
{
    Q_OBJECT
private slots:
    void remplit_data();
    void remplit();
    void refuse_data();
    void refuse();
};

static const QString PIEGE = R"(l'été "\ [*N*])";

void RemplirTest::remplit_data()
{
    QTest::addColumn<QString>("sql");
    QTest::addColumn<Valeurs>("valeurs");
    QTest::addColumn<QString>("attendu");
    const Valeurs n = Valeurs().entier("N", -10), t = Valeurs().texte("T", PIEGE);

    QTest::newRow("negative number") << R"(SELECT x-[*N*] FROM "prj[*N*]".t)" << n
                                     << R"(SELECT x-(-10) FROM "prj-10".t)";
    QTest::newRow("text") << "a = [*T*]" << t << R"(a =  E'l''été "\\ [*N*]')";
    QTest::newRow("text in a name") << R"(DROP SCHEMA "[*T*]")" << t << R"(DROP SCHEMA "l'été ""\ [*N*]")";
    QTest::newRow("text in a literal") << R"(x = 'a "[*T*]')" << t << R"(x = 'a "l''été "\ [*N*]')";
    QTest::newRow("text in an E literal") << R"(x = E'''\'[*T*]')" << t << R"(x = E'''\'l''été "\\ [*N*]')";
    QTest::newRow("after a quote in a comment") << "-- l'été \"\n[*N*]" << n << "-- l'été \"\n(-10)";
    QTest::newRow("after a function body") << "$f$ ' \" $g$ $f$ [*N*]" << n << "$f$ ' \" $g$ $f$ (-10)";
    QTest::newRow("fragment of the code") << "[*F*]" << Valeurs().brut("F", "a = [*N*]").entier("N", 3) << "a = 3";
    QTest::newRow("fragment with a user's text")
        << "WHERE false[*F*]"
        << Valeurs().fragment("F", " OR a = [*T*]", t).fragment("F", " OR b = [*T*]", Valeurs().texte("T", "x"))
        << R"(WHERE false OR a =  E'l''été "\\ [*N*]' OR b = 'x')";
    QTest::newRow("no date") << "[*D*]" << Valeurs().date("D", {}) << "NULL";
}

void RemplirTest::remplit()
{
    QFETCH(QString, sql);
    QFETCH(Valeurs, valeurs);
    QFETCH(QString, attendu);
    QCOMPARE(QString::fromUtf8(remplir({"essai", 1, sql}, valeurs)), attendu);
}

void RemplirTest::refuse_data()
{
    QTest::addColumn<QString>("sql");
    QTest::addColumn<Valeurs>("valeurs");
    QTest::newRow("placeholder without a value") << "[*N*]" << Valeurs();
    QTest::newRow("value without a placeholder") << "SELECT 1" << Valeurs().entier("N", 1);
    QTest::newRow("fragment that holds itself") << "[*F*]" << Valeurs().brut("F", "[*F*]");
}

void RemplirTest::refuse()
{
    QFETCH(QString, sql);
    QFETCH(Valeurs, valeurs);
    try {
        remplir({"SQL_essai", 12, sql}, valeurs);
        QFAIL("accepted");
    } catch (const Erreur &erreur) {
        QVERIFY2(erreur.texte().startsWith("SQL_essai 12 : "), qPrintable(erreur.texte()));
    }
}

QTEST_GUILESS_MAIN(RemplirTest)
#include "RemplirTest.moc"
