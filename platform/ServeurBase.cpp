#include "platform/ServeurBase.h"

#include "platform/Erreur.h"
#include "platform/Reglages.h"
#include "platform/Verrou.h"
#include "platform/dossiers.h"
#include "platform/fichiers.h"

#include <QCryptographicHash>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QProcess>
#include <QRandomGenerator>
#include <QTcpServer>
#include <QTemporaryDir>
#include <QThread>
#include <QTimeZone>

#include <linux/close_range.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

static const char *const UTILISATEUR = "postgreszelto";
static const char *const BASE = "krvglobal";
static const QString PAQUETS = "/usr/lib/postgresql/"; // one folder for each major version

namespace {
struct Sortie
{
    bool reussie;
    QString texte; // standard output and errors
};

// Runs a command of the server; as root, under the name of user postgres.
Sortie executer(QStringList commande, const QByteArray &entree = {})
{
    if (::geteuid() == 0)
        commande = QStringList{"setpriv", "--reuid=postgres", "--regid=postgres", "--init-groups"} + commande;
    QProcessEnvironment environnement = QProcessEnvironment::systemEnvironment();
    for (const QString &nom : environnement.keys())
        if (nom.startsWith("PG"))
            environnement.remove(nom);
    environnement.insert("LC_ALL", "C.UTF-8");

    QProcess processus;
    processus.setProcessEnvironment(environnement);
    processus.setWorkingDirectory("/"); // postgres may be unable to enter the caller's
    processus.setProcessChannelMode(QProcess::MergedChannels);
    // The server outlives its caller and must not keep the caller's files and locks open.
    ::close_range(3, ~0U, CLOSE_RANGE_CLOEXEC);
    processus.start(commande.takeFirst(), commande);
    processus.write(entree);
    processus.closeWriteChannel();
    processus.waitForFinished(-1);
    const bool reussie = processus.exitStatus() == QProcess::NormalExit && processus.exitCode() == 0 &&
                         processus.error() == QProcess::UnknownError;
    return {reussie, QString::fromUtf8(processus.readAll()).trimmed()};
}

// "localhost" may lead to ::1 first, so a port must be free there too.
bool portLibre(int port)
{
    QTcpServer v4, v6;
    return v4.listen(QHostAddress::LocalHost, port) &&
           (v6.listen(QHostAddress::LocalHostIPv6, port) || v6.serverError() != QAbstractSocket::AddressInUseError);
}

int portLibreDepuis(int port)
{
    for (; port < 65536; ++port)
        if (portLibre(port))
            return port;
    throw Erreur("Aucun port libre pour le serveur de base de données");
}

QString dernieresLignes(const QString &texte)
{
    const QStringList lignes = texte.trimmed().split('\n');
    return lignes.mid(std::max<qsizetype>(lignes.size() - 10, 0)).join('\n');
}

QString finDuJournal(const QString &chemin, qint64 depuis)
{
    QFile fichier(chemin);
    if (!fichier.open(QIODevice::ReadOnly))
        return {};
    fichier.seek(std::max(depuis, fichier.size() - 4000));
    return dernieresLignes(QString::fromUtf8(fichier.readAll()));
}

void ecrire(const QString &chemin, const QByteArray &contenu)
{
    remplacerFichier(chemin, contenu, Droits::LisibleParTous);
}
} // namespace

QString ServeurBase::dossierDeLaSuite()
{
    const QString habituel = dossierDonnees() + "base";
    if (::geteuid() != 0 || QFileInfo::exists(habituel + "/donnees"))
        return habituel;
    // /root and the like are closed to postgres.
    const QByteArray marque = QCryptographicHash::hash(habituel.toUtf8(), QCryptographicHash::Sha256).toHex().left(12);
    const QString autre = "/var/lib/korvel/" + marque;
    if (QFileInfo::exists(autre + "/donnees") || !executer({"test", "-x", dossierDonnees()}).reussie)
        return autre;
    return habituel;
}

ServeurBase::ServeurBase(const QString &dossier, Usage usage)
    : m_dossier(dossier), m_donnees(dossier + "/donnees"), m_journal(m_donnees + "/serveur.log"), m_usage(usage)
{
}

AccesBase ServeurBase::acces(int port) const
{
    return {"127.0.0.1", port, UTILISATEUR, Reglages(m_dossier + "/acces.ini").lire("motdepasse"), BASE};
}

ServeurBase::Etat ServeurBase::etat() const
{
    // Process, data folder, start time, port, socket folder, address, memory key, state.
    QFile fichier(m_donnees + "/postmaster.pid");
    if (!fichier.open(QIODevice::ReadOnly))
        return {};
    const QList<QByteArray> lignes = fichier.readAll().split('\n');
    const int processus = lignes.value(0).toInt();
    // After a restart of the machine the number may belong to another process.
    QFile commande(QString("/proc/%1/cmdline").arg(processus));
    if (processus <= 0 || !commande.open(QIODevice::ReadOnly))
        return {};
    const QList<QByteArray> arguments = commande.readAll().split('\0');
    const QByteArray dossier = arguments.value(arguments.indexOf("-D") + 1);
    if (cheminReel(QFile::decodeName(dossier)) != cheminReel(m_donnees))
        return {};
    return {processus, lignes.value(3).toInt(), lignes.value(7).trimmed() == "ready"};
}

bool ServeurBase::enMarche() const
{
    return etat().pret;
}

AccesBase ServeurBase::demarrer()
{
    if (const Etat e = etat(); e.pret)
        return acces(e.port);

    const QString parent = QFileInfo(m_dossier).path();
    if (!QFileInfo::exists(parent)) {
        QDir().mkpath(parent);
        ::chmod(parent.toLocal8Bit(), 0755);
    }
    ::mkdir(m_dossier.toLocal8Bit(), 0700);
    if (::geteuid() == 0)
        ::chmod(m_dossier.toLocal8Bit(), 0711); // postgres passes through to its own folder
    Verrou verrou(m_dossier + "/verrou");
    if (!QFileInfo::exists(m_donnees))
        creer();
    QElapsedTimer attente;
    attente.start();
    for (Etat e = etat(); e.processus; e = etat()) { // started by somebody else, or just ending
        if (e.pret)
            return acces(e.port);
        if (attente.hasExpired(120000))
            throw Erreur("Le serveur de base de données ne répond pas.\n" + finDuJournal(m_journal, 0));
        QThread::msleep(50);
    }
    lancer();
    return acces(etat().port);
}

QString ServeurBase::outil(const char *nom) const
{
    QFile fichier(m_donnees + "/PG_VERSION");
    QString version;
    if (fichier.open(QIODevice::ReadOnly))
        version = QString::fromLatin1(fichier.readAll()).trimmed();
    int installee = 0;
    for (const QString &dossier : QDir(PAQUETS).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
        if (QFileInfo::exists(PAQUETS + dossier + "/bin/initdb"))
            installee = std::max(installee, dossier.toInt());
    if (installee == 0)
        throw Erreur("PostgreSQL n'est pas installé");
    if (version.isEmpty())
        version = QString::number(installee);
    const QString chemin = PAQUETS + version + "/bin/" + nom;
    if (!QFileInfo::exists(chemin))
        throw Erreur(QString("Les données ont été créées par PostgreSQL %1, mais la version installée est %2. "
                             "Installez le paquet postgresql-%1 pour les ouvrir.")
                         .arg(version)
                         .arg(installee));
    return chemin;
}

void ServeurBase::creer()
{
    // Made under another name: an interrupted attempt is thrown away, a finished folder never. That name is new each
    // time, since the tools of an attempt that was killed may still be writing.
    QTemporaryDir attente(m_donnees + ".neuf-");
    const QString neuf = attente.path();
    if (!attente.isValid())
        throw Erreur("Impossible de créer " + neuf);
    if (::geteuid() == 0) {
        const passwd *postgres = ::getpwnam("postgres");
        if (!postgres || ::chown(neuf.toLocal8Bit(), postgres->pw_uid, postgres->pw_gid) != 0)
            throw Erreur("L'utilisateur postgres n'existe pas");
    }
    quint32 alea[6];
    QRandomGenerator::system()->fillRange(alea);
    const QByteArray motDePasse = QByteArray(reinterpret_cast<const char *>(alea), sizeof alea).toHex();
    Reglages(m_dossier + "/acces.ini").ecrire("motdepasse", motDePasse);

    const auto etape = [](const QStringList &commande, const QByteArray &entree = {}) {
        const Sortie sortie = executer(commande, entree);
        if (!sortie.reussie)
            throw Erreur("Impossible de créer la base de données.\n" + dernieresLignes(sortie.texte));
    };
    QStringList initdb{outil("initdb"), "-D", neuf, "-U", UTILISATEUR, "-A", "reject", "-E", "UTF8"};
    initdb << "--locale=C.UTF-8"
           << "--locale-provider=icu"
           << "--icu-locale=fr-FR";
    if (m_usage == Essai)
        initdb << "--no-sync";
    etape(initdb);
    etape({outil("postgres"), "--single", "-D", neuf, "-c", "exit_on_error=true", "-c",
           m_usage == Essai ? "fsync=off" : "fsync=on", "postgres"},
          QByteArray("ALTER ROLE ") + UTILISATEUR + " PASSWORD '" + motDePasse + "'\nCREATE DATABASE " + BASE + "\n");
    etape({"openssl", "req", "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:prime256v1", "-nodes", "-days",
           "36500", "-subj", "/CN=localhost", "-keyout", neuf + "/serveur.key", "-out", neuf + "/serveur.crt"});
    if (m_usage == Durable)
        etape({"sync", neuf + "/serveur.key", neuf + "/serveur.crt", neuf});
    if (::rename(neuf.toLocal8Bit(), m_donnees.toLocal8Bit()) != 0)
        throw Erreur("Impossible de créer " + m_donnees);
    attente.setAutoRemove(false);
    for (const QFileInfo &reste : QDir(m_dossier).entryInfoList({"donnees.neuf*"}, QDir::Dirs))
        QDir(reste.filePath()).removeRecursively();
}

void ServeurBase::ecrireConfiguration(int port) const
{
    ecrire(m_dossier + "/hba.conf", "hostssl all all 127.0.0.1/32 scram-sha-256\n");
    QByteArray lignes = "listen_addresses = '127.0.0.1'\n"
                        "unix_socket_directories = ''\n"
                        "max_connections = 300\n"
                        "shared_buffers = 128MB\n"
                        "ssl = on\n"
                        "ssl_cert_file = 'serveur.crt'\n"
                        "ssl_key_file = 'serveur.key'\n"
                        "log_line_prefix = '%m [%p] '\n"
                        "log_checkpoints = off\n"
                        // Statements and details hold values, and among them passwords.
                        "log_min_error_statement = panic\n"
                        "log_error_verbosity = terse\n";
    lignes += "port = " + QByteArray::number(port) + '\n';
    lignes += "hba_file = '" + QString(m_dossier + "/hba.conf").replace('\'', "''").toLocal8Bit() + "'\n";
    if (const QByteArray zone = QTimeZone::systemTimeZoneId(); QTimeZone::isTimeZoneIdAvailable(zone))
        lignes += "timezone = '" + zone + "'\n";
    if (m_usage == Essai)
        lignes += "fsync = off\nfull_page_writes = off\nautovacuum = off\n";
    ecrire(m_dossier + "/serveur.conf", lignes);
}

void ServeurBase::lancer()
{
    const QString pg_ctl = outil("pg_ctl");
    // PostgreSQL takes any living process of its user for a running server. With a number that no process
    // can have, it still looks whether parts of a killed server hold the data.
    if (const QString marque = m_donnees + "/postmaster.pid"; QFileInfo::exists(marque))
        executer({"sed", "-i", "1s/.*/99999999/", marque});

    const Reglages reglages(m_dossier + "/acces.ini");
    const QString configuration = QString(m_dossier + "/serveur.conf").replace('\'', "'\\''");
    int port = portLibreDepuis(reglages.lire("port", "5432").toInt());
    QElapsedTimer duree;
    duree.start();
    for (;;) {
        reglages.ecrire("port", QString::number(port));
        ecrireConfiguration(port);
        const qint64 debut = QFileInfo(m_journal).size();
        const Sortie sortie = executer({pg_ctl, "start", "-w", "-t", "600", "-D", m_donnees, "-l", m_journal, "-o",
                                        "-c config_file='" + configuration + "'"});
        if (sortie.reussie)
            return;
        const QString lignes = finDuJournal(m_journal, debut);
        // Another server was quicker, or another program just tried whether the port is free.
        if (lignes.contains("Address already in use") || !portLibre(port))
            port = portLibreDepuis(port + 1);
        else if (lignes.contains("still in use") && !duree.hasExpired(30000))
            QThread::msleep(200); // sessions of a killed server are just ending
        else
            throw Erreur("Le serveur de base de données ne démarre pas.\n" +
                         (lignes.isEmpty() ? sortie.texte : lignes));
    }
}

void ServeurBase::arreter()
{
    if (!QFileInfo::exists(m_donnees))
        return;
    Verrou verrou(m_dossier + "/verrou");
    if (etat().processus)
        executer({outil("pg_ctl"), "stop", "-w", "-m", m_usage == Essai ? "immediate" : "fast", "-D", m_donnees});
}
