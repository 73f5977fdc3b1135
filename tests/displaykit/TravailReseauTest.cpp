#include "displaykit/TravailReseau.h"

#include "platform/Erreur.h"
#include "runtime/web/RequeteWeb.h"

#include <QTcpServer>
#include <QTest>

class TravailReseauTest : public QObject
{
    Q_OBJECT

private slots:
    void rendReponseOuEchec()
    {
        TravailReseau travail;
        QStringList recus;
        const auto noter = [&](const QString &texte) { recus << texte; };
        travail.lancer<QString>([] { return "bon"; }, noter);
        QTRY_VERIFY(!travail.enCours());
        travail.lancer<QString>([]() -> QString { throw Erreur("panne"); }, [](const QString &) {}, noter);
        QTRY_COMPARE(recus, QStringList({"bon", "panne"}));
    }

    // More requests than there are threads for the database, to a server that never answers.
    void coupeCeQuiEstDepasseOuSansEcran()
    {
        QTcpServer muet;
        QVERIFY(muet.listen(QHostAddress::LocalHost));
        const QString adresse = QString("http://127.0.0.1:%1/").arg(muet.serverPort());
        const auto finies = std::make_shared<std::atomic_int>();
        const auto demande = [=] {
            RequeteWeb(adresse).silence(600'000).executer();
            return ++*finies;
        };
        int reponses = 0;
        const auto compter = [&](const int &) { ++reponses; };

        auto travail = std::make_unique<TravailReseau>();
        for (int i = 0; i < 6; ++i)
            travail->lancer<int>(demande, compter);
        QTRY_COMPARE_WITH_TIMEOUT(finies->load(), 5, 20'000);
        travail.reset();
        QTRY_COMPARE_WITH_TIMEOUT(finies->load(), 6, 20'000);

        TravailReseau dernier;
        dernier.lancer<int>(demande, compter);
        TravailReseau::terminer();
        QCOMPARE(finies->load(), 7);
        QTest::qWait(50);
        QCOMPARE(reponses, 0);
    }
};

QTEST_GUILESS_MAIN(TravailReseauTest)
#include "TravailReseauTest.moc"
