#include "runtime/web/reglagesProxy.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "platform/dossiers.h"
#include "runtime/secretUtilisateur.h"

#include <QFile>
#include <QTest>

class ReglagesProxyTest : public QObject
{
    Q_OBJECT

private slots:
    void init() { EcrireReglagesProxy({"proxy.test", "8080", "moi", "été#=1"}); }

    void echecSansEffet()
    {
        QVERIFY_THROWS_EXCEPTION(Erreur, EcrireReglagesProxy({"autre.test", "3128", "a\nb", "x"}));
        QCOMPARE(LireReglagesProxy().hote, "proxy.test");
    }
    void motDePasseProtege();
    void ancienneForme();
    void sansHote();
};

void ReglagesProxyTest::motDePasseProtege()
{
    QCOMPARE(LireReglagesProxy(), (ParametresProxy{"proxy.test", "8080", "moi", "été#=1"}));
    const QString range = Reglages::utilisateur().lire("PSWPROXY");
    QVERIFY(range.startsWith("k1:"));
    QVERIFY(!range.contains("été"));
    QCOMPARE(QFile::permissions(dossierReglages() + "utilisateur.cle") & ~(QFile::ReadUser | QFile::WriteUser),
             QFile::ReadOwner | QFile::WriteOwner);

    // With another key, or a changed byte, the password is empty; the rest stays.
    QVERIFY_THROWS_EXCEPTION(Erreur, DeprotegerTexte(range.chopped(6) + "AAAAA="));
    QVERIFY(QFile::remove(dossierReglages() + "utilisateur.cle"));
    QCOMPARE(LireReglagesProxy(), (ParametresProxy{"proxy.test", "8080", "moi", ""}));
}

void ReglagesProxyTest::ancienneForme()
{
    Reglages::utilisateur().ecrire("PSWPROXY", "066068"); // code plus place
    QCOMPARE(LireReglagesProxy().motDePasse, "AB");
}

void ReglagesProxyTest::sansHote()
{
    Reglages::utilisateur().ecrire("PROXY", "");
    QCOMPARE(LireReglagesProxy(), ParametresProxy());
}

QTEST_GUILESS_MAIN(ReglagesProxyTest)
#include "ReglagesProxyTest.moc"
