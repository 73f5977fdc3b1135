#include "taskserver/entretienQuotidien.h"

#include "platform/dossiers.h"
#include "platform/fichiers.h"
#include "projects/TGestionProjets.h"
#include "projects/TGestionnaireParams.h"
#include "projects/constantes.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "tests/support/BaseDeTest.h"

#include <QDir>
#include <QTest>

class EntretienQuotidienTest : public QObject
{
    Q_OBJECT

private slots:
    void restesDeProjets();
    void copieDeSecurite();
    void journaux();

private:
    static int compter(SourceRequetes &base, const char *sql)
    {
        TZeltoQuery q = base.Open({"essai", 1, sql});
        return q.suivante() ? q.entier(0) : -1;
    }
};

void EntretienQuotidienTest::restesDeProjets()
{
    BaseDeTest base;
    const int projet = Projet_Creer(base, "Essai");
    for (const int id : {projet, projet + 1, PROJET_SERVEUR})
        base.ExecSQL({"essai", 2, "INSERT INTO commun.tache (idpr, idpro, type) VALUES ([*ID*], 1, 'PO')"},
                     Valeurs().entier("ID", id));
    base.ExecSQL({"essai", 3, "INSERT INTO commun.logreq (date) VALUES (now() - interval '31 days'), (now())"});
    entretienQuotidien(base);
    QCOMPARE(compter(base, "SELECT count(*) FROM commun.tache"), 2); // of the project and of the server
    QCOMPARE(compter(base, "SELECT count(*) FROM commun.logreq"), 1);
}

// Kept five days after a restore; without a date it is kept.
void EntretienQuotidienTest::copieDeSecurite()
{
    BaseDeTest base;
    const QString copie = base.params().base + "_backup_1";
    base.ExecSQL({"essai", 4, R"(CREATE DATABASE "[*NOM*]")"}, Valeurs().texte("NOM", copie));
    const auto existe = [&] {
        TZeltoQuery q =
            base.Open({"essai", 5, "SELECT 1 FROM pg_database WHERE datname = [*NOM*]"}, Valeurs().texte("NOM", copie));
        return q.suivante();
    };
    entretienQuotidien(base);
    QVERIFY(existe());
    const QDateTime maintenant = QDateTime::currentDateTime();
    EnregistrerParamRapport(base, "sauv_derniere_restauration", PROJET_SERVEUR, -4, -4, maintenant);
    entretienQuotidien(base, maintenant.addDays(4));
    QVERIFY(existe());
    entretienQuotidien(base, maintenant.addDays(6));
    QVERIFY(!existe());
}

void EntretienQuotidienTest::journaux()
{
    BaseDeTest base;
    const QString taches = gestionnaireLog().getDossierLogs() + "taches_en_cours/taches_",
                  programme = dossierJournaux() + "logs_KRV_POP/exe/KRV_POP.log";
    for (const QString &nom : {taches + "20240304.log", taches + "20240305.log", programme}) {
        QDir().mkpath(QFileInfo(nom).path());
        remplacerFichier(nom, "une ligne");
    }
    QFile::remove(programme + ".1"); // of the test's last run
    const auto presents = [&] {
        QString lettres;
        for (const QString &nom : {taches + "20240304.log", taches + "20240305.log", programme, programme + ".1"})
            lettres += QFileInfo::exists(nom) ? 'o' : '-';
        return lettres;
    };
    entretienQuotidien(base, QDateTime(QDate(2025, 3, 5), QTime(12, 0)));
    QCOMPARE(presents(), "-oo-");
    QVERIFY(QFile::resize(programme, 50 << 20));
    entretienQuotidien(base, QDateTime(QDate(2025, 3, 5), QTime(12, 0)));
    QCOMPARE(presents(), "-o-o");

    // The newest pages stay.
    const QDir pages(dossierJournaux() + "logs_KRV_POP/spooler/full");
    QVERIFY(QDir(pages).removeRecursively() && pages.mkpath("."));
    for (int jour = 1; jour <= 3; ++jour) {
        QFile page(pages.filePath(QString::number(jour)));
        QVERIFY(page.open(QIODevice::WriteOnly) && page.resize(20 << 20));
        page.setFileTime(QDateTime(QDate(2025, 3, jour), QTime(12, 0)), QFile::FileModificationTime);
    }
    entretienQuotidien(base, QDateTime(QDate(2025, 3, 5), QTime(12, 0)));
    QCOMPARE(pages.entryList(QDir::Files), QStringList({"2", "3"}));
}

QTEST_GUILESS_MAIN(EntretienQuotidienTest)
#include "EntretienQuotidienTest.moc"
