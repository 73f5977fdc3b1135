#include "querystores/schemas.h"
#include "querystores/ouvrirBase.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

class SchemasTest : public QObject
{
    Q_OBJECT
private slots:
    void cree();
    void chercheAilleursEnsuite();
    void meteAJour();
    void refusePlusRecent();
    void echecNeLaisseRien();

private:
    static qint64 lire(SourceRequetes &base, const QString &sql)
    {
        auto q = base.Open({"essai", 1, sql});
        return q.suivante() ? q.entier(0) : -1;
    }
};

void SchemasTest::cree()
{
    BaseDeTest base;
    for (qint64 id : {1, 12, -10})
        CreerSchemaProjet(base, id);
    CreerSchemaCrawl(base, -10, 4);
    const auto tables = [&](const QString &schema) {
        return lire(base, "SELECT count(*) FROM pg_tables WHERE schemaname = '" + schema + "'");
    };
    preparerSchemaCommun(base); // at a second start no step runs again
    QCOMPARE(tables("commun"), 27);
    QCOMPARE(tables("prj12"), 54);
    QCOMPARE(tables("prj-10"), 54);
    QCOMPARE(tables("cr-10-4"), 25);
    QCOMPARE(lire(base, "SELECT vers FROM prj1.version"), 18);
    QCOMPARE(lire(base, "SELECT count(*) FROM pg_sequences WHERE schemaname = 'prj1'"), 19);

    // Defaults that collection and screens rely on.
    base.ExecSQL({"essai", 1, "INSERT INTO prj1.profils (nom) VALUES ('x'); INSERT INTO prj1.rapports DEFAULT VALUES"});
    QCOMPARE(lire(base, "SELECT id + motscles + ors FROM prj1.profils WHERE NOT vjxactif"), -1);
    QCOMPARE(lire(base, "SELECT prof FROM prj1.rapports WHERE etat = 'F'"), 100);
    QCOMPARE(lire(base, "SELECT sum(ponderation) FROM commun.\"position\""), 922);
    QCOMPARE(lire(base, "SELECT count(*) FROM commun.exp_modeldetail"), 77);
    QVERIFY(lire(base, "SELECT count(*) FROM commun.mc_corpus WHERE mc ~ '^[a-z]+$' AND occ <= 376019") >= 1000);
}

void SchemasTest::chercheAilleursEnsuite()
{
    BaseDeTest base;
    Transaction t(base);
    CreerSchemaProjet(t, 3);
    QCOMPARE(lire(t, "SELECT count(to_regclass('profils')) FROM prj3.version"), 0);
}

void SchemasTest::meteAJour()
{
    BaseDeTest base;
    CreerSchemaCrawl(base, 1, 2);
    base.ExecSQL({"essai", 1, R"(
        DROP INDEX "cr1-2".occmcidp, "cr1-2".link_extids, "cr1-2".link_extidd;
        ALTER TABLE "cr1-2".page DROP COLUMN noindex, DROP COLUMN noncanonique, DROP COLUMN datelue;
        ALTER TABLE "cr1-2".duplicateh1 DROP COLUMN ordre;
        DROP TABLE "cr1-2".crawl, "cr1-2".fichier;
        DROP INDEX "cr1-2".pageextidp;
        ALTER TABLE "cr1-2".page DROP COLUMN redirections, DROP COLUMN fichier;
        ALTER TABLE "cr1-2".tmp_link DROP COLUMN fichier;
        ALTER TABLE "cr1-2".profil_info DROP COLUMN urlsaisie;
        UPDATE "cr1-2".version SET version = 3)"});
    CreerSchemaProjet(base, -10);
    base.ExecSQL({"essai", 1, R"(
        DROP INDEX "prj-10".src_urldet_url, "prj-10".src_pres_url, "prj-10".src_urldom_domaine;
        INSERT INTO "prj-10".src_urldom VALUES (1, 'http://a.fr'), (2, 'https://a.fr'), (3, 'http://b.fr');
        INSERT INTO "prj-10".src_urldet VALUES (4, 'http://a.fr/x'), (5, 'http://a.fr/x');
        INSERT INTO "prj-10".res_lead (url, urldet) VALUES (2, 5), (3, 4);
        UPDATE "prj-10".version SET vers = 17; CREATE SCHEMA prj3; CREATE SCHEMA prjautre)"});
    MettreAJourSchemas(base);
    MettreAJourSchema(base, "cr1-2"); // nothing left to do
    QCOMPARE(lire(base, R"(SELECT vers FROM "prj-10".version)"), 18);
    // An address that stood twice stands once, and the results lead there.
    QCOMPARE(lire(base, R"(SELECT count(*) FROM "prj-10".src_urldom)"), 2);
    QCOMPARE(lire(base, R"(SELECT sum(url * 10 + urldet) FROM "prj-10".res_lead)"), 14 + 34);
    QCOMPARE(lire(base, R"(SELECT version FROM "cr1-2".version)"), 5);
    QCOMPARE(lire(base, R"(SELECT count(datelue) FROM "cr1-2".page)"), 0);
}

void SchemasTest::refusePlusRecent()
{
    BaseDeTest base;
    CreerSchemaProjet(base, 1);
    base.ExecSQL({"essai", 1, "UPDATE prj1.version SET vers = 99"});
    QVERIFY_THROWS_EXCEPTION(Erreur, MettreAJourSchemas(base));
    try {
        MettreAJourSchema(base, "prj1");
        QFAIL("accepted");
    } catch (const Erreur &erreur) {
        QVERIFY2(erreur.texte().contains("99") && erreur.texte().contains("18"), qPrintable(erreur.texte()));
    }
}

void SchemasTest::echecNeLaisseRien()
{
    BaseDeTest base;
    CreerSchemaProjet(base, 1);
    base.ExecSQL({"essai", 1, R"(
        ALTER TABLE prj1.groupeurl_detail ALTER COLUMN regle TYPE varchar(255);
        UPDATE prj1.version SET vers = 17)"});
    QVERIFY_THROWS_EXCEPTION(ErreurSQL, MettreAJourSchema(base, "prj1")); // its indexes exist already
    QCOMPARE(lire(base, "SELECT vers FROM prj1.version"), 17);
    QCOMPARE(lire(base, "SELECT character_maximum_length FROM information_schema.columns WHERE column_name = 'regle'"),
             255);
}

QTEST_GUILESS_MAIN(SchemasTest)
#include "SchemasTest.moc"
