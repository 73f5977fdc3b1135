#include "querystores/magasins.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/chiffrement.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

#include <csignal>
#include <future>
#include <thread>

class ConnexionsTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void init();
    void reprendApresUneCoupure();
    void abandonneApresDeuxEchecs();
    void disquePlein();
    void threadAPlusieursEntrees();
    void unThreadUneConnexion();
    void transaction();
    void echecDansUneTransaction();
    void etapeProtegee();
    void entreeRenduePropre();
    void serveurMuetAuRendu();
    void lignesLuesEntieres();
    void taitLesValeurs();
    void heureLocale();

private:
    qint64 processus() { return m_base->nombre("SELECT pg_backend_pid()"); }
    QStringList journal() const;
    std::unique_ptr<BaseDeTest> m_base;
};

void ConnexionsTest::initTestCase()
{
    qputenv("TZ", "Asia/Tokyo");
    gestionnaireLog().canaux[LOG_Basique] = true;
    gestionnaireLog().canaux[LOG_Err_SQL] = true;
}

void ConnexionsTest::init()
{
    m_base = std::make_unique<BaseDeTest>();
    m_base->ExecSQL({"essai", 1, "CREATE TABLE t (id integer PRIMARY KEY, nom text)"});
    QFile::remove(gestionnaireLog().getFichierLog());
}

// The lines of the log, without their times.
QStringList ConnexionsTest::journal() const
{
    QFile fichier(gestionnaireLog().getFichierLog());
    if (!fichier.open(QIODevice::ReadOnly))
        return {};
    QStringList lignes;
    for (const QByteArray &ligne : fichier.readAll().split('\n'))
        if (!ligne.isEmpty())
            lignes += DechiffrerTexte(QString::fromLatin1(ligne.chopped(1)), phrase(Phrase::Journal))
                          .section(") : ", 1)
                          .split('\n');
    return lignes;
}

void ConnexionsTest::reprendApresUneCoupure()
{
    const qint64 ancien = processus();
    BaseDeTest autre;
    autre.Open({"essai", 1, "SELECT pg_terminate_backend([*N*], 5000)"}, Valeurs().entier("N", ancien));
    QVERIFY(processus() != ancien);
    QCOMPARE(journal().filter("(cmpt=0)"), QStringList("TZeltoQuery.Open -> Except (cmpt=0)"));
    QVERIFY(journal().filter("(cmpt=1)").isEmpty());
}

void ConnexionsTest::abandonneApresDeuxEchecs()
{
    try {
        m_base->ExecSQL({"essai", 1, "DELETE FROM absente"});
        QFAIL("no error");
    } catch (const ErreurSQL &erreur) {
        QCOMPARE(erreur.texte(), "Erreur SQL Exec : " + erreur.detail);
        QVERIFY2(erreur.detail.contains("absente"), qPrintable(erreur.detail));
    }
    const QString detail = "TZeltoQuery.ExecSQL -> Erreur sur la requete : DELETE FROM absente";
    const QStringList lignes = journal();
    QCOMPARE(lignes.size(), 7);
    QCOMPARE(lignes[0], "TZeltoQuery.ExecSQL -> Except type:2 (cmpt=0)");
    QCOMPARE(lignes[1], detail);
    QVERIFY(lignes[2].startsWith("ErreurSQL error raised, with message : "));
    QCOMPARE(lignes[3], "TZeltoQuery.ExecSQL -> Except type:2 (cmpt=1)");
    QCOMPARE(lignes[6], "TZeltoQuery.Exec -> Except requete échouée 2x");
}

// The user reads what to do, and the log what the server said.
void ConnexionsTest::disquePlein()
{
    try {
        m_base->ExecSQL(
            {"essai", 1,
             "DO $$ BEGIN RAISE EXCEPTION 'could not extend file \"base/1\"' USING ERRCODE = '53100'; END $$"});
        QFAIL("no error");
    } catch (const ErreurSQL &erreur) {
        QVERIFY(erreur.texte().endsWith(TextesErreurs::disqueDeLaBase()));
        QVERIFY(erreur.detail.contains("could not extend file"));
        QVERIFY(erreur.passagere());
    }
}

void ConnexionsTest::threadAPlusieursEntrees()
{
    const auto pid = [](TZeltoQuery &q) {
        q.Open({"essai", 1, "SELECT pg_backend_pid()"});
        q.suivante();
        return q.entier(0);
    };
    qint64 autre = 0;
    {
        TZeltoQuery premiere = m_base->getQuery();
        std::thread([&] { // a second connection, free afterwards
            TZeltoQuery q = m_base->getQuery();
            autre = pid(q);
        })
            .join();
        TZeltoQuery seconde = m_base->getQuery(), troisieme = m_base->getQuery();
        QCOMPARE(pid(seconde), autre);
        QVERIFY(pid(premiere) != autre);
        QCOMPARE(pid(troisieme), pid(premiere)); // none is free: the thread's first one
    }
}

void ConnexionsTest::unThreadUneConnexion()
{
    std::vector<std::thread> threads;
    std::atomic<int> justes = 0;
    for (int i = 0; i < 8; ++i)
        threads.emplace_back([&, i] {
            for (int n = 0; n < 1000; ++n) {
                auto q = m_base->Open({"essai", 1, "SELECT [*N*]"}, Valeurs().entier("N", i * 1000 + n));
                justes += q.suivante() && q.entier(0) == i * 1000 + n;
            }
        });
    for (std::thread &thread : threads)
        thread.join();
    QCOMPARE(justes.load(), 8000);
    const qint64 connexions =
        m_base->nombre("SELECT count(*) FROM pg_stat_activity WHERE datname = current_database()");
    QVERIFY2(connexions <= 8, qPrintable(QString::number(connexions)));
}

void ConnexionsTest::transaction()
{
    const Enonce ajouter{"essai", 1, "INSERT INTO t VALUES ([*N*])"};
    {
        Transaction t(*m_base);
        t.ExecSQL(ajouter, Valeurs().entier("N", 1));
        QCOMPARE(m_base->nombre("SELECT count(*) FROM t"), 0); // what stands alone is not inside
        auto q = t.Open({"essai", 1, "SELECT * FROM t"});
        QCOMPARE(q.nombre(), 1);
    }
    QCOMPARE(m_base->nombre("SELECT count(*) FROM t"), 0);
    {
        Transaction t(*m_base);
        {
            Transaction jointe(t);
            jointe.ExecSQL(ajouter, Valeurs().entier("N", 2));
            jointe.valider();
        }
        QCOMPARE(m_base->nombre("SELECT count(*) FROM t"), 0);
        t.valider();
    }
    QCOMPARE(m_base->nombre("SELECT count(*) FROM t"), 1);

    // A part that ended early takes the rest with it, unless a protected step has undone it.
    const auto abandonner = [&](SourceRequetes &base) { Transaction(base).ExecSQL(ajouter, Valeurs().entier("N", 4)); };
    {
        Transaction t(*m_base);
        QVERIFY_THROWS_EXCEPTION(Erreur, t.proteger([&] {
            abandonner(t);
            throw Erreur("panne");
        }));
        t.ExecSQL(ajouter, Valeurs().entier("N", 3));
        t.valider();
    }
    QCOMPARE(m_base->nombre("SELECT sum(id) FROM t"), 5);
    {
        Transaction t(*m_base);
        abandonner(t);
        QVERIFY_THROWS_EXCEPTION(Erreur, t.valider());
    }
    QCOMPARE(m_base->nombre("SELECT sum(id) FROM t"), 5);
}

void ConnexionsTest::echecDansUneTransaction()
{
    Transaction t(*m_base);
    t.ExecSQL({"essai", 1, "INSERT INTO t VALUES (1)"});
    QVERIFY_THROWS_EXCEPTION(ErreurSQL, t.ExecSQL({"essai", 1, "INSERT INTO t VALUES (1)"}));
    QCOMPARE(journal().filter("(cmpt=").size(), 1); // nothing was tried again
    QVERIFY_THROWS_EXCEPTION(ErreurSQL, t.valider());
    QCOMPARE(m_base->nombre("SELECT count(*) FROM t"), 0);
}

void ConnexionsTest::etapeProtegee()
{
    Transaction t(*m_base);
    t.ExecSQL({"essai", 1, "INSERT INTO t VALUES (1)"});
    QVERIFY_THROWS_EXCEPTION(ErreurSQL, t.proteger([&] { t.ExecSQL({"essai", 1, "INSERT INTO t VALUES (2), (1)"}); }));
    t.valider();
    QCOMPARE(m_base->nombre("SELECT sum(id) FROM t"), 1);
}

void ConnexionsTest::entreeRenduePropre()
{
    const qint64 pid = processus();
    m_base->ExecSQL({"essai", 1, "BEGIN"});
    m_base->ExecSQL({"essai", 1, "SET search_path = pg_catalog"});
    QCOMPARE(m_base->nombre("SELECT count(*) FROM t"), 0);
    QCOMPARE(processus(), pid);
}

// Giving one connection back to a server that hangs holds up nobody else.
void ConnexionsTest::serveurMuetAuRendu()
{
    auto muette = std::make_unique<TZeltoQuery>(m_base->getQuery());
    muette->Open({"essai", 1, "SELECT pg_backend_pid()"});
    QVERIFY(muette->suivante());
    const auto pid = pid_t(muette->entier(0));
    muette->Open({"essai", 1, "SET search_path = pg_catalog"});
    QCOMPARE(kill(pid, SIGSTOP), 0);
    std::thread rendu([&] { muette.reset(); });
    QTest::qWait(200);
    auto lecture = std::async(std::launch::async, [this] { return processus(); });
    const bool lue = lecture.wait_for(std::chrono::seconds(5)) == std::future_status::ready;
    kill(pid, SIGCONT);
    rendu.join();
    QVERIFY(lue);
    QVERIFY(lecture.get() != pid);
}

void ConnexionsTest::lignesLuesEntieres()
{
    auto q =
        m_base->Open({"essai", 1, "SELECT n AS \"Nombre\", 'é' AS nom, NULL AS vide FROM generate_series(1, 3) n"});
    m_base->DeconnecterTout();
    QCOMPARE(processus() > 0, true);
    int somme = 0;
    while (q.suivante())
        somme += int(q.entier("nombre"));
    QCOMPARE(somme, 6);
    QVERIFY_THROWS_EXCEPTION(Erreur, q.entier("absente"));
}

void ConnexionsTest::taitLesValeurs()
{
    gestionnaireLog().canaux[LOG_Full_SQL] = true;
    const Valeurs valeurs = Valeurs().texte("PSD", "tresSecret");
    QVERIFY_THROWS_EXCEPTION(
        ErreurSQL, m_base->ExecSQL({"essai", 1, "INSERT INTO t VALUES (1, [*PSD*]), (2, [*PSD*]) x"}, valeurs));
    gestionnaireLog().canaux[LOG_Full_SQL] = false;
    QCOMPARE(journal().filter("[*PSD*]").size(), 3);
    QVERIFY(journal().filter("tresSecret").isEmpty());
}

void ConnexionsTest::heureLocale()
{
    auto q = m_base->Open({"essai", 1, "SELECT now()::timestamp"});
    QVERIFY(q.suivante());
    QVERIFY(qAbs(q.date(0).secsTo(QDateTime::currentDateTime())) < 60);
}

QTEST_GUILESS_MAIN(ConnexionsTest)
#include "ConnexionsTest.moc"
