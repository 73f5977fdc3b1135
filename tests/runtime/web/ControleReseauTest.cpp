#include "runtime/web/ControleReseau.h"
#include "tests/world/ReseauEssai.h"

#include <QtTest>

static const char CONNU[] = "https://www.connu.test", SUR[] = "https://www.sur.test/",
                  CLAIR[] = "http://www.clair.test/";

class ControleReseauTest : public QObject
{
    Q_OBJECT
private slots:
    void quiRepond_data();
    void quiRepond();
    void parUnProxy_data();
    void parUnProxy();
    void partage();

private:
    EtatReseau demander(const ControleReseau::Question &question, const ParametresProxy &proxy = {})
    {
        EtatReseau etat;
        bool connu = false;
        m_controle.demander(m_requetes, proxy, question, [&](const EtatReseau &recu) {
            etat = recu;
            connu = true;
        });
        for (const QDeadlineTimer limite(30'000); !connu && !limite.hasExpired(); m_requetes.avancer())
            QTest::qWait(1);
        return etat;
    }

    ReseauEssai m_reseau{{"www.connu.test", "www.sur.test", "www.clair.test"},
                         {"www.connu.test", "www.sur.test"},
                         [](const Demande &) { return Reponse{}; }};
    RequetesWeb m_requetes;
    ControleReseau m_controle{{CONNU, "http://127.0.0.1:1"}};
};

void ControleReseauTest::quiRepond_data()
{
    using enum ReseauEssai::Genre;
    using Etat = EtatReseau;
    QTest::addColumn<int>("genre");
    QTest::addColumn<QString>("site");
    QTest::addColumn<int>("voie");
    QTest::addColumn<bool>("ouvre");
    const auto cas = [](const char *nom, int genre, const char *site, int voie) {
        QTest::newRow(nom) << genre << QString(site) << voie << (voie == Etat::Libre);
    };
    cas("free, https", Libre, SUR, Etat::Libre);
    cas("free, http", Libre, CLAIR, Etat::Libre);
    cas("login page", Connexion, CLAIR, Etat::Prise);
    cas("login page, https", Connexion, SUR, Etat::Prise);
    cas("redirect and a wrong certificate", Redirection, SUR, Etat::Prise);
    cas("every name", TousLesNoms, CLAIR, Etat::Prise);
    cas("advertising, site known", Publicite, CLAIR, Etat::Libre);
    cas("advertising, site unknown", Publicite, "http://www.parti.test/", Etat::Prise);
    cas("no cable", Absent, CLAIR, Etat::Muette);
    QTest::newRow("no cable, this machine") << int(Absent) << "http://127.0.0.1/" << int(Etat::Muette) << true;
}

void ControleReseauTest::quiRepond()
{
    QFETCH(int, genre);
    QFETCH(QString, site);
    m_reseau.brancher(ReseauEssai::Genre(genre));
    const EtatReseau etat = demander({.site = site});
    QTEST(int(etat.voie), "voie");
    QTEST(etat.ouvre(), "ouvre");
    QCOMPARE(etat.raison().isEmpty(), etat.voie == EtatReseau::Libre);
}

void ControleReseauTest::parUnProxy_data()
{
    QTest::addColumn<int>("https"); // the status of its answers; 0: nobody is there
    QTest::addColumn<int>("http");
    QTest::addColumn<int>("voie");
    QTest::addColumn<bool>("ouvre");
    QTest::newRow("silent") << 0 << 0 << int(EtatReseau::ProxyMuet) << false;
    QTest::newRow("wants another password") << 407 << 407 << int(EtatReseau::ProxyRefuse) << false;
    QTest::newRow("reaches nobody") << 502 << 502 << int(EtatReseau::Muette) << false;
    QTest::newRow("reaches only a hotel's login") << 502 << 200 << int(EtatReseau::Prise) << false;
    QTest::newRow("forbids https") << 403 << 200 << int(EtatReseau::Muette) << true;
}

void ControleReseauTest::parUnProxy()
{
    QFETCH(int, https);
    QFETCH(int, http);
    ServeurHTTP proxy([&](const Demande &demande) { return Reponse{demande.methode == "CONNECT" ? https : http}; });
    proxy.ecouter(0);
    const EtatReseau etat = demander({.site = CLAIR}, {"127.0.0.1", QString::number(http ? proxy.port() : 1), {}, {}});
    QTEST(int(etat.voie), "voie");
    QTEST(etat.ouvre(), "ouvre");
}

// Others needn't ask again what was found after their last page.
void ControleReseauTest::partage()
{
    m_reseau.brancher(ReseauEssai::Libre);
    const auto avant = ControleReseau::Instant::clock::now();
    QCOMPARE(int(demander({.site = CLAIR}).voie), int(EtatReseau::Libre));
    m_reseau.brancher(ReseauEssai::Connexion);
    QCOMPARE(int(demander({.site = CLAIR, .depuis = avant}).voie), int(EtatReseau::Libre));
    QCOMPARE(int(demander({.site = CLAIR, .depuis = ControleReseau::Instant::clock::now()}).voie),
             int(EtatReseau::Prise));
}

QTEST_GUILESS_MAIN(ControleReseauTest)
#include "ControleReseauTest.moc"
