#include "workbench/start/ControleMAJ.h"

#include "platform/Erreur.h"

#include <QTest>

class ControleMAJTest : public QObject
{
    Q_OBJECT

private slots:
    void suite();
    void reponses();
};

static AnnoncesMAJ liste(const QString &version, const QString &genre = "N")
{
    return {{{"1", version, genre, {}, {}, {}, {}, {}}}, {}, {}};
}

// What each answer changes, one after the other.
void ControleMAJTest::suite()
{
    const int minute = 60'000;
    ControleMAJ maj;
    QCOMPARE(maj.prochain(), 2 * minute);
    const auto repondre = [&](const std::optional<AnnoncesMAJ> &annonces) {
        maj.prendre(annonces);
        return std::pair(int(maj.etat()), maj.prochain() / minute);
    };
    QCOMPARE(repondre({}), std::pair(0, 3));
    QCOMPARE(repondre(AnnoncesMAJ()), std::pair(0, 30));
    QCOMPARE(repondre({}), std::pair(0, 3));
    QCOMPARE(repondre(liste("4.1")), std::pair(10, 30));
    maj.oublierEtat();
    QCOMPARE(repondre({}), std::pair(0, 3));
    QCOMPARE(repondre(liste("4.1")), std::pair(0, 3)); // known already
    QCOMPARE(repondre(liste("4.2")), std::pair(10, 30));
    QCOMPARE(repondre(liste("5", "O")), std::pair(11, 30));
}

void ControleMAJTest::reponses()
{
    const AnnoncesMAJ annonces = lireAnnoncesMAJ(
        R"({"maj": [["1","4.1","O","d","e","2026-12-01","i","t"]], "date": "2026-12-24", "info": "<b>n</b>"})");
    QCOMPARE(annonces.maj.size(), 1);
    QCOMPARE(annonces.maj[0].installeur, "i");
    QVERIFY(contientMajeure(annonces.maj));
    QCOMPARE(annonces.info, "<b>n</b>");
    for (const char *json :
         {"", "<html>", "[]", R"({"maj": {}})", R"({"maj": [["1"]]})", R"({"maj": [[1,2,3,4,5,6,7,8]]})"})
        QVERIFY_THROWS_EXCEPTION(Erreur, lireAnnoncesMAJ(json));
}

QTEST_GUILESS_MAIN(ControleMAJTest)
#include "ControleMAJTest.moc"
