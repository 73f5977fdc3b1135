/*
 * Pins how the text codes and the Genre values convert into each other, with the fallback for a
 * code that isn't known: Genre::POS from genreProfil, Genre::SERVEUR from TypeRapportVersIndex.
 */
#include "projects/constantes.h"

#include <QtTest>

class ConstantesTest : public QObject
{
    Q_OBJECT
private slots:
    void genres();
};

void ConstantesTest::genres()
{
    QCOMPARE(genreProfil("ANS     "), Genre::ANS);
    QCOMPARE(genreProfil(""), Genre::POS);
    QCOMPARE(genreProfil("XXX"), Genre::POS);
    QCOMPARE(codeProfil(Genre::NOT), "NOT");
    QCOMPARE(TypeRapportVersIndex("BL"), Genre::NOT);
    for (const char *autre : {"SVA", "", "po"})
        QCOMPARE(TypeRapportVersIndex(autre), Genre::SERVEUR);
    QCOMPARE(codeTache(Genre::LEAD), "AC");
    QCOMPARE(codeTacheServeur(-1), "GA");
    // The last negative code: -10 and 0 both give an empty text.
    QCOMPARE(codeTacheServeur(-9), "GWT");
    QCOMPARE(codeTacheServeur(-10), "");
    QCOMPARE(codeTacheServeur(0), "");
    QCOMPARE(typeModele(Genre::ANS), "SITE");
    QCOMPARE(indiceModele(Genre::LEAD), 2);
}

QTEST_GUILESS_MAIN(ConstantesTest)
#include "ConstantesTest.moc"
