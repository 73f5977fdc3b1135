#include "workbench/start/telechargerMAJ.h"

#include "platform/Reglages.h"
#include "platform/fichiers.h"

#include <QElapsedTimer>
#include <QProcess>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QTemporaryDir>
#include <QTest>

#include <sys/resource.h>

// An installer of 200 MB, against `curl -o` and `sha256sum`.
class TelechargerMAJMesure : public QObject
{
    Q_OBJECT
private slots:
    void deuxCentsMega();
};

static long memoire() // the peak so far, in kilobytes
{
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

void TelechargerMAJMesure::deuxCentsMega()
{
    const QTemporaryDir dossier;
    QDir(dossier.path()).mkdir("modules");
    FichierRemplace installeur(dossier.filePath("modules/grand.run"));
    for (int i = 0; i < 2000; ++i)
        installeur.ecrire(QByteArray(100'000, char(i)));
    installeur.valider();

    QProcess serveur;
    serveur.start("python3", {"-u", "-m", "http.server", "-b", "127.0.0.1", "-d", dossier.path(), "0"});
    const auto fin = qScopeGuard([&] { serveur.close(); });
    QTRY_VERIFY_WITH_TIMEOUT(serveur.canReadLine(), 30'000);
    const QString adresse = QRegularExpression("http://[^)]+").match(QString(serveur.readLine())).captured();
    Reglages::machine().ecrire("URLMAJ", adresse);

    const long avant = memoire();
    qint64 etalon = LLONG_MAX, notre = LLONG_MAX;
    for (int tour = 0; tour < 3; ++tour) {
        QElapsedTimer temps;
        temps.start();
        QProcess curl;
        curl.start("sh", {"-c", R"(curl -s --noproxy '*' -o "$1" "$0" && sha256sum "$1")",
                          adresse + "modules/grand.run", dossier.filePath("etalon")});
        QVERIFY(curl.waitForFinished(120'000));
        etalon = std::min(etalon, temps.restart());
        AvancementMAJ avancement;
        telechargerMAJ({{}, {}, {}, {}, curl.read(64), {}, "grand", {}}, dossier.filePath("MAJ1.run"), avancement);
        notre = std::min(notre, temps.elapsed());
    }
    qInfo("%lld ms against %lld, %ld KB more memory", notre, etalon, memoire() - avant);
    QVERIFY(notre <= 2 * etalon);
    QVERIFY(memoire() - avant <= 20 * 1024);
}

QTEST_GUILESS_MAIN(TelechargerMAJMesure)
#include "TelechargerMAJMesure.moc"
