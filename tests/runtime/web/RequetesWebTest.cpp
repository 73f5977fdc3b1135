#include "runtime/web/RequetesWeb.h"
#include "tests/world/ServeurHTTP.h"

#include <QtTest>

class RequetesWebTest : public QObject
{
    Q_OBJECT
private slots:
    void gardeLesCookies();
    void protegeLesServices();
    void arriveeEnEnvoyant();
};

static void attendre(RequetesWeb &requetes)
{
    while (requetes.nombre() > 0) {
        requetes.avancer();
        QTest::qWait(1); // the server lives on this thread
    }
}

void RequetesWebTest::gardeLesCookies()
{
    ServeurHTTP serveur([](const Demande &demande) {
        return Reponse{200, "text/plain", demande.entete("Cookie"), {{"Set-Cookie", "a=1; Path=/"}}};
    });
    QVERIFY(serveur.ecouter(0));
    const CookiesWeb un, autre;
    RequetesWeb requetes;
    QList<QByteArray> recus;
    const auto demander = [&](const CookiesWeb &cookies) {
        RequeteWeb requete(QString("http://127.0.0.1:%1/").arg(serveur.port()));
        cookies.joindre(requete);
        requetes.demander(std::move(requete), [&](ReponseWeb &&r) { recus.append(r.corps); });
        attendre(requetes);
    };
    const CookiesWeb vide = autre.dupliquer();
    for (const CookiesWeb &cookies : {un, un, autre, vide})
        demander(cookies);
    demander(un.dupliquer());
    QCOMPARE(recus, QList<QByteArray>({"", "a=1", "", "", "a=1"}));
}

// Nothing goes to them over an open line, and none of them leads out of this machine.
void RequetesWebTest::protegeLesServices()
{
    for (const char *adresse :
         {"https://exemple.fr/moteurs.json", "http://127.0.0.1:8099/", "http://localhost:9000", "http://[::1]:9000/"})
        QVERIFY2(adresseServiceSure(adresse), adresse);
    for (const char *adresse : {"http://exemple.fr/", "http://127.0.0.1.exemple.fr/", "http://127.0.0.1@exemple.fr/",
                                "http://localhost.exemple.fr/", "file:///etc/passwd", "exemple.fr", ""})
        QVERIFY2(!adresseServiceSure(adresse), adresse);

    int demandes = 0;
    ServeurHTTP serveur([&](const Demande &) {
        ++demandes;
        return Reponse{302, "text/plain", {}, {{"Location", "http://exemple.fr/"}}};
    });
    QVERIFY(serveur.ecouter(0));
    RequetesWeb requetes;
    QList<ReponseWeb> reponses;
    for (const char *hote : {"127.0.0.1", "exemple.fr"}) {
        RequeteWeb requete(QString("http://%1:%2/").arg(hote).arg(serveur.port()));
        requete.service();
        requetes.demander(std::move(requete), [&](ReponseWeb &&r) { reponses.append(r); });
        attendre(requetes);
    }
    QCOMPARE(demandes, 1);
    QCOMPARE(reponses[0].statut, 302);
    QVERIFY(!reponses[1].erreur.isEmpty());
}

// An answer that is there already ends the wait.
void RequetesWebTest::arriveeEnEnvoyant()
{
    ServeurHTTP serveur([](const Demande &) { return Reponse(); });
    QVERIFY(serveur.ecouter(0));
    RequetesWeb requetes;
    requetes.demander(RequeteWeb(QString("http://127.0.0.1:%1/").arg(serveur.port())), [](ReponseWeb &&) {});
    for (int i = 0; i < 100; ++i) {
        requetes.envoyer();
        QTest::qWait(1);
    }
    QElapsedTimer horloge;
    horloge.start();
    requetes.attendre(20000);
    QVERIFY(horloge.elapsed() < 10000);
    requetes.avancer();
    QCOMPARE(requetes.nombre(), 0);
}

QTEST_GUILESS_MAIN(RequetesWebTest)
#include "RequetesWebTest.moc"
