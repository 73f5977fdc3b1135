#include "tests/collection/crawler/Banc.h"

#include <fcntl.h>

static const QString DOCUMENTATION = "/usr/share/doc/python3.11/html";
static const QString MODULE_ECHO = "/usr/lib/nginx/modules/ngx_http_echo_module.so";

class CrawlMesure : public QObject
{
    Q_OBJECT
private slots:
    void contreWget2_data();
    void contreWget2();
    void grandSite();

private:
    BaseDeTest m_base;
};

// From the start of the run to the closed report, in milliseconds.
static qint64 chronometrer(Banc &banc)
{
    banc.profil.verifierliensortant = false;
    QEventLoop attente;
    QObject::connect(&banc.crawler, &Travailleur::collecte, &attente, &QEventLoop::quit);
    QObject::connect(&banc.crawler, &Travailleur::etape, &attente, [&](IdsRapport, const QString &etape) {
        if (etape == Etape::IN)
            attente.exit(1);
    });
    banc.lancer();
    QElapsedTimer horloge;
    horloge.start();
    if (attente.exec() != 0)
        qFatal("%s", qPrintable(banc.crawler.prendreJournal().join('\n')));
    return horloge.elapsed();
}

void CrawlMesure::contreWget2_data()
{
    QTest::addColumn<QString>("directives");
    QTest::addColumn<double>("rapportMax");
    QTest::newRow("50 ms an answer") << "echo_sleep 0.05; echo_exec @fichiers;" << 1.2;
    QTest::newRow("no delay") << "" << 8.0;
}

void CrawlMesure::contreWget2()
{
    QFETCH(QString, directives);
    QFETCH(double, rapportMax);
    if (!QFile::exists(DOCUMENTATION) || !QFile::exists(MODULE_ECHO) ||
        QStandardPaths::findExecutable("wget2").isEmpty())
        QSKIP("needs python3.11-doc, nginx, libnginx-mod-http-echo and wget2");

    // nginx takes over a socket that listens already.
    QTcpServer ecoute;
    QVERIFY(ecoute.listen(QHostAddress::LocalHost));
    ecoute.pauseAccepting();
    const int socket = int(ecoute.socketDescriptor());
    const QString adresse = "http://127.0.0.1:" + QString::number(ecoute.serverPort());
    QTemporaryDir dossier("/dev/shm/korvel-XXXXXX");
    QFile reglages(dossier.filePath("nginx.conf"));
    QVERIFY(reglages.open(QIODevice::WriteOnly));
    reglages.write(QString("load_module %1; daemon off; pid pid; events {} http { access_log off; "
                           "include /etc/nginx/mime.types; sendfile on; server { listen 127.0.0.1:%2; root %3; "
                           "location / { %4 } location @fichiers {} } }")
                       .arg(MODULE_ECHO, QString::number(ecoute.serverPort()), DOCUMENTATION, directives)
                       .toUtf8());
    reglages.close();
    QProcess nginx;
    nginx.setEnvironment({QString("NGINX=%1;").arg(socket)});
    nginx.setChildProcessModifier([socket] { fcntl(socket, F_SETFD, 0); });
    nginx.start("/usr/sbin/nginx", {"-p", dossier.path(), "-e", "erreurs", "-c", reglages.fileName()});
    const auto fin = qScopeGuard([&] {
        nginx.terminate();
        nginx.waitForFinished();
    });
    QVERIFY(RequeteWeb(adresse).executer().reussie());

    QElapsedTimer horloge;
    horloge.start();
    QProcess::execute("wget2", {"--quiet", "--mirror", "--max-threads=5", "-P", dossier.path(), adresse});
    const qint64 wget2 = horloge.elapsed();
    Banc banc(m_base, adresse, {});
    const qint64 audit = chronometrer(banc);
    qInfo("%lld pages, %lld rows of words: wget2 %lld ms, audit %lld ms, ratio %.2f",
          banc.nombre("SELECT count(*) FROM @page"), banc.nombre("SELECT count(*) FROM @occmc"), wget2, audit,
          double(audit) / wget2);
    QVERIFY(banc.nombre("SELECT count(*) FROM @page") > 500);
    QVERIFY(audit <= rapportMax * wget2);
}

static qint64 memoireMo(const char *champ)
{
    QFile etat("/proc/self/status");
    const QString texte = etat.open(QIODevice::ReadOnly) ? etat.readAll() : QByteArray();
    return texte.section(champ, 1).section("kB", 0, 0).trimmed().toLongLong() / 1024;
}

void CrawlMesure::grandSite()
{
    const qint64 auDepart = memoireMo("VmRSS:");
    QList<double> parPage;
    for (const int pages : {20'000, 500'000}) {
        const Regles regles{.pages = pages - 1, .pieges = false};
        SiteEssai site(regles);
        QVERIFY(site.ecouter(0));
        Banc banc(m_base, site.adresse(), {});
        banc.profil.nbpages = pages;
        parPage += 1000.0 * chronometrer(banc) / pages;
        QCOMPARE(banc.nombre("SELECT count(*) FROM @page WHERE etat = 200"), pages);
    }
    const qint64 memoire = memoireMo("VmHWM:") - auDepart;
    qInfo("a page: %.0f µs at 20,000, %.0f µs at 500,000, ratio %.2f; %lld MB more memory", parPage[0], parPage[1],
          parPage[1] / parPage[0], memoire);
    QVERIFY(parPage[1] <= 1.5 * parPage[0]);
    QVERIFY(memoire <= 300);
}

QTEST_GUILESS_MAIN(CrawlMesure)
#include "CrawlMesure.moc"
