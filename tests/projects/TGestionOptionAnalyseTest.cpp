#include "projects/TGestionOptionAnalyse.h"

#include <QtTest>

class TGestionOptionAnalyseTest : public QObject
{
    Q_OBJECT
private slots:
    void litEtEcrit_data();
    void litEtEcrit();
    void valeurs();
    void change();
};

void TGestionOptionAnalyseTest::litEtEcrit_data()
{
    QTest::addColumn<QString>("lu");
    QTest::addColumn<int>("nombre");
    QTest::addColumn<QString>("ecrit");
    QTest::newRow("none") << "" << 0 << "#";
    QTest::newRow("built form") << "#loc=Paris#MAJESTICACTIF#" << 2 << "#loc=Paris#MAJESTICACTIF#";
    QTest::newRow("escaped") << R"(#a=C\#\=1#)" << 1 << R"(#a=C\#\=1#)";
    QTest::newRow("unclosed end is lost") << "##a=1##b=2" << 1 << "#a=1#";
    QTest::newRow("several =") << "#a=b=c#" << 1 << "#b=c#";
    QTest::newRow("no name") << "#=x#" << 1 << "#x#";
    QTest::newRow("lone backslashes are dropped") << R"(#a=C:\dir\#)" << 0 << "#";
    QTest::newRow("backslash in a value") << R"(#a=C:\dir#)" << 1 << "#a=C:dir#";
}

void TGestionOptionAnalyseTest::litEtEcrit()
{
    QFETCH(QString, lu);
    const TGestionOptionAnalyse options(lu);
    QTEST(options.nombre(), "nombre");
    QTEST(options.VersTexte(), "ecrit");
}

void TGestionOptionAnalyseTest::valeurs()
{
    const TGestionOptionAnalyse options("#a=7#b=007#c=-#d= 7#e=99999999999#f=true#g=True#h#");
    QCOMPARE(options.GetOptionInt("a", -5), 7);
    QCOMPARE(options.GetOptionInt("b", -5), 7);
    for (const char *illisible : {"c", "d", "e", "h", "A"})
        QCOMPARE(options.GetOptionInt(illisible, -5), -5);
    QCOMPARE(options.GetOptionBool("f", false), true);
    QCOMPARE(options.GetOptionBool("g", false), false);
    QCOMPARE(options.GetOption("h", "x"), "");
    QCOMPARE(options.GetOption("i", "x"), "x");
}

void TGestionOptionAnalyseTest::change()
{
    TGestionOptionAnalyse options("#a=1#b#a=2#");
    options.SetOptionInt("a", 3);
    options.SetOptionBool("c", true);
    options.Activer("b", true);
    QCOMPARE(options.VersTexte(), "#a=3#b#a=2#c=true#");
    options.Supprimer("a");
    options.Activer("b", false);
    QCOMPARE(options.VersTexte(), "#c=true#");

    // A backslash at the end of a typed value takes no other option along.
    options.SetOption("loc", R"(Paris\)");
    options.SetOption("d", R"(a\=b)");
    options.SetOption("e", "1");
    const TGestionOptionAnalyse relues(options.VersTexte());
    QCOMPARE(relues.GetOption("loc"), "Paris");
    QCOMPARE(relues.GetOption("d"), "a=b");
    QCOMPARE(relues.GetOption("e"), "1");
}

QTEST_GUILESS_MAIN(TGestionOptionAnalyseTest)
#include "TGestionOptionAnalyseTest.moc"
