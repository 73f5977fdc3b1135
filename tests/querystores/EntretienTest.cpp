#include "querystores/entretien.h"
#include "querystores/schemas.h"
#include "tests/support/BaseDeTest.h"

#include <QtTest>

class EntretienTest : public QObject
{
    Q_OBJECT
private slots:
    void copies();
    void droits();

private:
    static QStringList lire(SourceRequetes &base, const QString &sql)
    {
        QStringList textes;
        auto q = base.Open({"essai", 1, sql});
        while (q.suivante())
            textes.append(q.texte(0));
        return textes;
    }
};

void EntretienTest::copies()
{
    BaseDeTest base;
    ConnexionPrivee entretien(base, "postgres");
    const QString bases = "SELECT datname FROM pg_database WHERE datname LIKE 'krvglobal%' ORDER BY 1";
    for (const char *nom : {"krvglobal_backup_1", "krvglobal_backup_2", "krvglobal_backup_12", "krvglobal_backup_2b"})
        entretien.ExecSQL({"essai", 1, "CREATE DATABASE \"[*NOM*]\" TEMPLATE template0"}, Valeurs().texte("NOM", nom));
    SupprimerBasesBackup(entretien);
    const QStringList restent = lire(entretien, bases);
    for (const char *nom : {"krvglobal_backup_1", "krvglobal_backup_2b"})
        entretien.ExecSQL({"essai", 1, "DROP DATABASE \"[*NOM*]\""}, Valeurs().texte("NOM", nom));
    QCOMPARE(restent, (QStringList{"krvglobal", "krvglobal_backup_1", "krvglobal_backup_2b"}));
}

void EntretienTest::droits()
{
    BaseDeTest base;
    CreerSchemaProjet(base, 1);
    base.ExecSQL({"essai", 1, R"(
        CREATE SCHEMA autrui; CREATE TABLE autrui.t (); CREATE SCHEMA prjautre; CREATE TABLE prjautre.t ();
        REVOKE ALL ON prj1.mc, autrui.t, prjautre.t FROM CURRENT_USER)"});
    QVERIFY(AppliquerDroits(base));
    // As new: all that this version of PostgreSQL knows.
    QCOMPARE(lire(base, "SELECT oid::regclass::text FROM pg_class WHERE relacl = acldefault('r', relowner) AND oid IN "
                        "('prj1.mc'::regclass, 'autrui.t'::regclass, 'prjautre.t'::regclass)"),
             QStringList("prj1.mc"));
}

QTEST_GUILESS_MAIN(EntretienTest)
#include "EntretienTest.moc"
