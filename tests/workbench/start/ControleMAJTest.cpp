#include "workbench/start/ControleMAJ.h"

#include "platform/Erreur.h"

#include <QTest>

class ControleMAJTest : public QObject
{
    Q_OBJECT

private slots:
    void suite();
    void reponses();
    void versions_data();
    void versions();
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
        R"({"maj": [["1","4.1","O","d","e","2026-12-01","i","t"]], "date": "2026-12-24", "info": "<b>n</b>"})",
        "4.0.0");
    QCOMPARE(annonces.maj.size(), 1);
    QCOMPARE(annonces.maj[0].installeur, "i");
    QVERIFY(contientMajeure(annonces.maj));
    QCOMPARE(annonces.info, "<b>n</b>");
    for (const char *json :
         {"", "<html>", "[]", R"({"maj": {}})", R"({"maj": [["1"]]})", R"({"maj": [[1,2,3,4,5,6,7,8]]})"})
        QVERIFY_THROWS_EXCEPTION(Erreur, lireAnnoncesMAJ(json, "4.0.0"));
}

void ControleMAJTest::versions_data()
{
    QTest::addColumn<QString>("version");
    QTest::addColumn<QString>("installeur");
    QTest::addColumn<bool>("proposee");
    QTest::addColumn<bool>("repare");
    QTest::newRow("newer") << "4.10"
                           << "i" << true << false;
    QTest::newRow("installed") << "4.9"
                               << "i" << false << false;
    QTest::newRow("another build of it") << "4.9.0.7"
                                         << "i" << false << false;
    QTest::newRow("older") << "4.8.12"
                           << "i" << false << false;
    QTest::newRow("no number") << "hiver"
                               << "i" << true << false;
    QTest::newRow("repair") << "SP1"
                            << "telMajSP" << false << true;
    QTest::newRow("repair with its number") << "4.9.0"
                                            << "telMajSP" << false << true;
    QTest::newRow("repair of an older version") << "4.8"
                                                << "telMajSP" << false << false;
}

void ControleMAJTest::versions()
{
    QFETCH(QString, version);
    QFETCH(QString, installeur);
    const QString json = R"({"maj": [["1","%1","O","d","e","2026-12-01","%2","t"]]})";
    const AnnoncesMAJ annonces = lireAnnoncesMAJ(json.arg(version, installeur).toUtf8(), "4.9.0");
    QTEST(!annonces.maj.isEmpty(), "proposee");
    QTEST(annonces.empreinteSP1 == "e", "repare");
}

QTEST_GUILESS_MAIN(ControleMAJTest)
#include "ControleMAJTest.moc"
