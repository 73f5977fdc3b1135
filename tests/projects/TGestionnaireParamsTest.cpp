#include "projects/TGestionnaireParams.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

class TGestionnaireParamsTest : public QObject
{
    Q_OBJECT
private slots:
    void deuxProgrammes();
    void valeursParDefaut();
    void jetons();
    void sansRequete();
    void baseLente();
    void dates();
};

void TGestionnaireParamsTest::deuxProgrammes()
{
    BaseDeTest base;
    TGestionnaireParams bureau(base), serveur(base);
    bureau.SetParam("ftp_port", "21", false);
    QCOMPARE(TGestionnaireParams(base).GetParam("ftp_port"), "");
    serveur.SetParam("idPrjRecupEnCours", "7", true);
    bureau.Enregistrer(); // must not take away what the server wrote
    serveur.Recharger();
    QCOMPARE(serveur.GetParam("ftp_port"), "21");
    QCOMPARE(serveur.GetParam("idPrjRecupEnCours"), "7");
}

void TGestionnaireParamsTest::valeursParDefaut()
{
    BaseDeTest base;
    TGestionnaireParams params(base);
    QCOMPARE(params.GetParamDefaut("GROUPPOS", "autre", true), "F1#T3#T10#");
    QCOMPARE(params.GetParam("ftp_serveur"), "");
    QCOMPARE(params.GetParamDefaut("aide_KRV", "l'aide", true), "l'aide");
    QCOMPARE(TGestionnaireParams(base).GetParam("aide_KRV"), "l'aide");
}

void TGestionnaireParamsTest::jetons()
{
    BaseDeTest base;
    TGestionnaireParams params(base), autre(base);
    QCOMPARE(params.GetParamDefaut("MajesticAccessToken", "defaut", true), "");
    autre.SetParam("MajesticAccessToken", "abc", true);
    QCOMPARE(params.GetParam("MajesticAccessToken"), "abc");
}

void TGestionnaireParamsTest::sansRequete()
{
    BaseDeTest base;
    TGestionnaireParams params(base);
    const auto transactions = [&] {
        auto q = base.Open({"essai", 1,
                            "SELECT pg_stat_clear_snapshot(), pg_stat_force_next_flush(), xact_commit "
                            "FROM pg_stat_database WHERE datname = current_database()"});
        return q.suivante() ? q.entier("xact_commit") : -1;
    };
    const qint64 avant = transactions();
    for (int i = 0; i < 10000; ++i)
        params.GetParam("GROUPPOS");
    QVERIFY(transactions() - avant < 100);
}

// The window reads on while a worker waits for the database.
void TGestionnaireParamsTest::baseLente()
{
    BaseDeTest base;
    TGestionnaireParams params(base);
    std::unique_ptr<QThread> ecriture;
    {
        ConnexionPrivee autre(base, base.params().base);
        Transaction obstacle(autre);
        obstacle.ExecSQL({"essai", 2, "LOCK TABLE commun.parametre"});
        ecriture.reset(QThread::create([&] { params.SetParam("aide_KRV", "M", true); }));
        ecriture->start();
        QTRY_COMPARE(base.nombre("SELECT count(*) FROM pg_stat_activity WHERE wait_event_type = 'Lock' AND "
                                 "datname = current_database()"),
                     1);
        QCOMPARE(params.GetParam("aide_KRV"), "M");
        params.SetParam("aide_KRV", "", false); // newer than what is being written
    }
    QVERIFY(ecriture->wait());
    params.Enregistrer();
    QCOMPARE(TGestionnaireParams(base).GetParam("aide_KRV"), "");
}

void TGestionnaireParamsTest::dates()
{
    BaseDeTest base;
    const QDateTime date(QDate(2019, 3, 5), QTime(9, 4, 7));
    QVERIFY(!LireDateParamRapport(base, "pondMC", -10, -1, -1).isValid());
    EnregistrerParamRapport(base, "pondMC", -10, -1, -1, date);
    QCOMPARE(LireDateParamRapport(base, "pondMC", -10, -1, -1), date);
    EnregistrerParamRapportMaintenant(base, "pondMC", -10, -1, -1);
    QVERIFY(qAbs(LireDateParamRapport(base, "pondMC", -10, -1, -1).secsTo(QDateTime::currentDateTime())) < 60);
    EnregistrerParamRapport(base, "pondMC", -10, -1, -1, {});
    QVERIFY(!LireDateParamRapport(base, "pondMC", -10, -1, -1).isValid());
}

QTEST_GUILESS_MAIN(TGestionnaireParamsTest)
#include "TGestionnaireParamsTest.moc"
