#include "platform/InstanceUnique.h"

#include "platform/Erreur.h"
#include "platform/dossiers.h"
#include "resources/texts/screens/TextesErreurs.h"

#include <QCryptographicHash>
#include <QElapsedTimer>
#include <QFile>
#include <QLocalSocket>
#include <QStandardPaths>
#include <QThread>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

InstanceUnique::InstanceUnique(const QString &programme, const QString &titre, QObject *parent)
    : QObject(parent), m_titre(titre), m_chemin(dossierReglages() + programme + ".instance")
{
    m_essai.setInterval(200);
    connect(&m_essai, &QTimer::timeout, this, &InstanceUnique::prendre);
    connect(&m_serveur, &QLocalServer::newConnection, this, &InstanceUnique::repondre);
}

InstanceUnique::~InstanceUnique()
{
    m_serveur.close();
    if (m_fichier >= 0)
        ::close(m_fichier);
}

bool InstanceUnique::prendre()
{
    if (m_fichier >= 0)
        return true;
    const int fichier = ::open(m_chemin.toLocal8Bit(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (fichier < 0)
        throw Erreur(remplir(TextesErreurs::ouverture(), {{"CAUSE", qt_error_string(errno)}, {"FICHIER", m_chemin}}));
    if (::flock(fichier, LOCK_EX | LOCK_NB) != 0) {
        ::close(fichier);
        return false;
    }
    m_fichier = fichier;
    m_essai.stop();
    ecouter();
    return true;
}

void InstanceUnique::prendreEnsuite()
{
    if (!prendre())
        m_essai.start();
}

void InstanceUnique::ecouter()
{
    // A socket's path must be short; where that of the settings is long it lies elsewhere, and the file tells where.
    QString adresse = m_chemin + ".socket";
    if (adresse.toLocal8Bit().size() > 80) {
        const QByteArray marque = QCryptographicHash::hash(m_chemin.toUtf8(), QCryptographicHash::Sha256).toHex();
        adresse = QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/korvel-" + marque.left(16);
    }
    QLocalServer::removeServer(adresse);
    m_serveur.setSocketOptions(QLocalServer::UserAccessOption);
    m_serveur.listen(adresse);
    const QByteArray chemin = m_serveur.fullServerName().toLocal8Bit();
    if (::ftruncate(m_fichier, 0) != 0 || ::pwrite(m_fichier, chemin.data(), chemin.size(), 0) != chemin.size())
        m_serveur.close(); // a second start then ends without calling this one
}

void InstanceUnique::repondre()
{
    while (QLocalSocket *appel = m_serveur.nextPendingConnection()) {
        connect(appel, &QLocalSocket::disconnected, appel, &QObject::deleteLater);
        connect(appel, &QLocalSocket::readyRead, this, [this, appel] {
            if (!appel->canReadLine())
                return;
            const bool meme = QString::fromUtf8(appel->readLine()).trimmed() == m_titre;
            appel->write(m_titre.toUtf8() + '\n');
            appel->disconnectFromServer();
            if (meme)
                emit appelee();
        });
    }
}

QString InstanceUnique::appeler() const
{
    QElapsedTimer duree;
    duree.start();
    while (!duree.hasExpired(5000)) { // the other copy may be at its very start
        QFile fichier(m_chemin);
        QLocalSocket socket;
        if (fichier.open(QIODevice::ReadOnly))
            socket.connectToServer(QFile::decodeName(fichier.readAll()));
        if (socket.waitForConnected(1000)) {
            socket.write(m_titre.toUtf8() + '\n');
            while (!socket.canReadLine() && socket.waitForReadyRead(5000)) {
            }
            return QString::fromUtf8(socket.readLine()).trimmed();
        }
        QThread::msleep(100);
    }
    return {};
}
