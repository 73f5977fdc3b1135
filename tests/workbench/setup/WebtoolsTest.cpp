#include "platform/Reglages.h"
#include "tests/world/Monde.h"
#include "workbench/setup/TCommunicationWebtools.h"

#include <QTest>

class WebtoolsTest : public QObject
{
    Q_OBJECT
private slots:
    void encodeLesTextes();
    void litLesReponses();
    void demande();
    void sansAdresse();
    void pages();
};

void WebtoolsTest::encodeLesTextes()
{
    QCOMPARE(TCommunicationWebtools::EncoderChiffres("abc"), QString("098100102"));
    QCOMPARE(TCommunicationWebtools::EncoderChiffres("é"), QString("234"));
    const auto encoder = TCommunicationWebtools::EncoderChiffres;
    QCOMPARE(encoder("http://пример.рф"), encoder("http://xn--e1afmkfd.xn--p1ai")); // not in the code page
    QCOMPARE(TCommunicationWebtools::ConstruireURL("http://x/y.php", {}, "a"), QString("http://x/y.php?&a=&b=098"));
}

void WebtoolsTest::litLesReponses()
{
    QCOMPARE(TCommunicationWebtools::DecoderReponse({}), QStringList());
    QCOMPARE(TCommunicationWebtools::DecoderReponse(QByteArray(4, 0)), QStringList());
    // A count of 1 and 0 is 255; what is cut off stays empty.
    QCOMPARE(TCommunicationWebtools::DecoderReponse(QByteArray("\0\0\1\0\0\5ab", 8)).size(), 255);
    for (const char *page :
         {"<!DOCTYPE html><html><body>Maintenance", "\xEF\xBB\xBF<html>", "\n\n\t\n<html>", "{\"a\": 1}"})
        QCOMPARE(TCommunicationWebtools::DecoderReponse(page), QStringList());
}

void WebtoolsTest::demande()
{
    Monde monde;
    servirWebtools(monde);
    QVERIFY(monde.ecouter(0));
    Reglages::machine().ecrire("URLWEBTOOLS", monde.adresse() + "/webtools");
    QStringList motsCles, sites;
    int reponses = 0;
    TCommunicationWebtools webtools;
    const auto demander = [&] {
        reponses = 0;
        webtools.SuggererMotsCles("http://www.exemple.fr", [&](const QStringList &r) {
            motsCles = r;
            ++reponses;
        });
        webtools.SuggererConcurrents("http://www.exemple.fr", [&](const QStringList &r) {
            sites = r;
            ++reponses;
        });
    };
    demander();
    QTRY_COMPARE(reponses, 2);
    QCOMPARE(motsCles, QStringList({"été www.exemple.fr", "atelier", "cours"}));
    QCOMPARE(sites.size(), 4);

    // Half of the answer is two of its texts.
    const QByteArray concurrents = "/webtools/Liaison/KRV4/webtools/bench_conc.php";
    monde.ajouter(concurrents, [service = monde.service(concurrents)](const Demande &demande) {
        Reponse reponse = service(demande);
        reponse.coupee = true;
        return reponse;
    });
    demander();
    QTRY_COMPARE(reponses, 2);
    QCOMPARE(sites, QStringList({"http://www.concurrent-un.fr", "http://www.concurrent-deux.fr"}));

    monde.regles.erreur = 500;
    demander();
    QTRY_COMPARE(reponses, 2);
    QVERIFY(motsCles.isEmpty() && sites.isEmpty());
    Reglages::machine().effacer("URLWEBTOOLS");
}

void WebtoolsTest::sansAdresse()
{
    QVERIFY(!TCommunicationWebtools().avecSuggestions());
    Reglages::machine().ecrire("URLWEBTOOLS", "http://ailleurs.exemple/"); // not enciphered
    QVERIFY(!TCommunicationWebtools().avecSuggestions());
    Reglages::machine().effacer("URLWEBTOOLS");
}

void WebtoolsTest::pages()
{
    Reglages::machine().ecrire("URLWEBTOOLSSITE", "https://outils.exemple");
    const TCommunicationWebtools webtools;
    QCOMPARE(webtools.adressePage("seo-benchmark", {}, "d"), QString("https://outils.exemple/seo-benchmark/?f=&e=d"));
    QCOMPARE(webtools.adressePage("keyword-suggest", "http://a.fr", "g"),
             QString("https://outils.exemple/keyword-suggest/?a=aHR0cDovL2EuZnI&f=&e=g"));
    Reglages::machine().effacer("URLWEBTOOLSSITE");
}

QTEST_MAIN(WebtoolsTest)
#include "WebtoolsTest.moc"
