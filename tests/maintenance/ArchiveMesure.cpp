#include "maintenance/TDataKRV_SauvegardeRestauration.h"
#include "maintenance/importation.h"
#include "maintenance/restauration.h"
#include "maintenance/sauvegarde.h"
#include "projects/TGestionProjets.h"
#include "projects/example/ProjetExemple.h"
#include "tests/support/BaseDeTest.h"

#include <QElapsedTimer>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QTest>

#include <future>
#include <sys/resource.h>

// A project of two million rows, against `pg_dump -Fc` and `pg_restore`.
class ArchiveMesure : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void cleanupTestCase();

    void sauvegarde();
    void chargement();
    void annulation();

private:
    void outil(const QString &nom, const QString &nomBase, const QStringList &arguments)
    {
        const ParamsConnexion p = base->params();
        const QString url = QString("postgresql://%1:%2@%3:%4/%5?sslmode=require")
                                .arg(p.utilisateur, p.motDePasse, p.hote, QString::number(p.port), nomBase);
        QCOMPARE(QProcess::execute(nom, QStringList{"-d", url} + arguments), 0);
    }
    void sql(const QString &texte) { base->ExecSQL({"essai", 1, texte.arg(base->params().base)}); }

    std::unique_ptr<BaseDeTest> base;
    int projet = -1;
    QTemporaryDir dossier;
    const QString dump = dossier.filePath("dump"), complete = dossier.filePath("a.zsvc"),
                  exporte = dossier.filePath("a.zsvp");
    SuiviTravail avancement;
    long memoireAuDebut = 0;
};

static const int TOURS = 2;
static const double RAPPORT_MAX = 1.5;

static long memoire() // the peak so far, in kilobytes
{
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

static void chronometrer(qint64 &meilleur, const std::function<void()> &action)
{
    QElapsedTimer temps;
    temps.start();
    action();
    meilleur = std::min(meilleur, temps.elapsed());
}

void ArchiveMesure::initTestCase()
{
    if (QStandardPaths::findExecutable("pg_dump").isEmpty())
        QSKIP("pg_dump is not installed");
    base = std::make_unique<BaseDeTest>();
    projet = semerProjet(*base, "Grand", {.motsCles = 500, .moteurs = 10, .sites = 5, .rapports = 24}).id;
    memoireAuDebut = memoire();
    sauvegarder(*base, projet, exporte, avancement);
}

void ArchiveMesure::cleanupTestCase()
{
    if (base)
        sql(R"(DROP DATABASE IF EXISTS "%1_backup_1")");
    base.reset();
}

void ArchiveMesure::sauvegarde()
{
    qint64 etalon = LLONG_MAX, notre = LLONG_MAX;
    for (int tour = 0; tour < TOURS; ++tour) {
        chronometrer(etalon, [&] { outil("pg_dump", base->params().base, {"-Fc", "-f", dump}); });
        chronometrer(notre, [&] { sauvegarder(*base, PROJET_SERVEUR, complete, avancement); });
    }
    const qint64 taille = QFileInfo(complete).size(), tailleEtalon = QFileInfo(dump).size();
    qInfo("%lld ms and %lld kB, pg_dump %lld ms and %lld kB", notre, taille >> 10, etalon, tailleEtalon >> 10);
    QVERIFY(notre <= RAPPORT_MAX * etalon);
    QVERIFY(taille <= RAPPORT_MAX * tailleEtalon);
}

void ArchiveMesure::chargement()
{
    qint64 etalon = LLONG_MAX, importation = LLONG_MAX, restauration = LLONG_MAX;
    for (int tour = 0; tour < TOURS; ++tour) {
        chronometrer(etalon, [&] {
            sql(R"(CREATE DATABASE "%1_etalon")");
            outil("pg_restore", base->params().base + "_etalon", {dump});
        });
        sql(R"(DROP DATABASE "%1_etalon")");
        chronometrer(importation, [&] { importerProjet(*base, exporte, true, avancement); });
        chronometrer(restauration, [&] { restaurerBase(*base, complete, avancement); });
    }
    qInfo("import %lld ms, restore %lld ms, pg_restore %lld ms; %ld kB more", importation, restauration, etalon,
          memoire() - memoireAuDebut);
    QVERIFY(importation <= RAPPORT_MAX * etalon);
    QVERIFY(restauration <= RAPPORT_MAX * etalon);
    QVERIFY(memoire() - memoireAuDebut <= 50 * 1024);
}

void ArchiveMesure::annulation()
{
    for (const bool importation : {false, true})
        for (const int pourcent : {5, 45, 85}) {
            std::promise<int> code;
            const auto fin = [&](const MoteurEntretien::Resultat &resultat) { code.set_value(resultat.code); };
            TDataKRV_SauvegardeRestauration moteur(base->params());
            if (importation)
                moteur.LancerImportation(
                    exporte, true, [](SourceRequetes &) {}, fin);
            else
                moteur.LancerSauvegarde(dossier.filePath("annulee"), projet, fin);
            QVERIFY(QTest::qWaitFor([&] { return moteur.GetProgression() >= pourcent; }, 120'000));
            QElapsedTimer temps;
            temps.start();
            moteur.Arreter();
            QCOMPARE(code.get_future().get(), SAUVEGARDE_ANNULEE);
            qInfo("%s at %d%%: %lld ms", importation ? "import" : "backup", pourcent, temps.elapsed());
            QVERIFY(temps.elapsed() <= 1000);
        }
}

QTEST_GUILESS_MAIN(ArchiveMesure)
#include "ArchiveMesure.moc"
