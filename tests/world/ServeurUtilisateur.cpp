#include "tests/world/ServeurUtilisateur.h"

#include "platform/Erreur.h"

#include <QDirIterator>
#include <QJsonDocument>

#include <signal.h>
#include <sys/prctl.h>

static const QString UTILISATEUR = "marie", MOT_DE_PASSE = "sésame 42";

ServeurUtilisateur::ServeurUtilisateur(const QString &genre) : m_genre(genre)
{
    qputenv("VSFTPD", VSFTPD);
    m_processus.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    m_processus.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); }); // a test that crashes leaves none
    demarrer();
    if (QFile::exists(chemin("certificat.pem")))
        qputenv("SSL_CERT_FILE", QFile::encodeName(chemin("certificat.pem")));
}

bool ServeurUtilisateur::avecFTPS()
{
    return QFile::exists(VSFTPD);
}

void ServeurUtilisateur::demarrer()
{
    m_processus.start("/usr/bin/python3", {SERVEURS, m_genre, m_dossier.path(), QString::number(m_port)});
    while (!m_processus.canReadLine())
        if (!m_processus.waitForReadyRead(60'000))
            throw Erreur("Le serveur " + m_genre + " ne démarre pas");
    m_port = m_processus.readLine().trimmed().toInt();
}

void ServeurUtilisateur::arreter()
{
    m_processus.kill();
    m_processus.waitForFinished();
}

CompteSMTP ServeurUtilisateur::compteSMTP() const
{
    const auto securite = m_genre == "smtps"      ? CompteSMTP::Implicite
                          : m_genre == "starttls" ? CompteSMTP::Explicite
                                                  : CompteSMTP::Standard;
    return {"127.0.0.1", m_port, securite, UTILISATEUR, MOT_DE_PASSE};
}

CompteFTP ServeurUtilisateur::compteFTP() const
{
    if (m_genre == "ftps")
        return {"127.0.0.1", m_port, true, false, "anonymous", MOT_DE_PASSE, chemin("ftp")};
    return {"127.0.0.1", m_port, false, true, UTILISATEUR, MOT_DE_PASSE, "/"};
}

QList<QJsonObject> ServeurUtilisateur::mails() const
{
    QList<QJsonObject> recus;
    for (;;) {
        QFile fichier(chemin(QString("%1.json").arg(recus.size() + 1)));
        if (!fichier.open(QIODevice::ReadOnly))
            return recus;
        recus << QJsonDocument::fromJson(fichier.readAll()).object();
    }
}

QStringList ServeurUtilisateur::fichiers() const
{
    const QDir racine(chemin("ftp"));
    QStringList noms;
    for (QDirIterator i(racine.path(), QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                        QDirIterator::Subdirectories);
         i.hasNext();)
        noms << racine.relativeFilePath(i.next());
    noms.sort();
    return noms;
}
