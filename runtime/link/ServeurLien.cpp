#include "runtime/link/ServeurLien.h"

#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/link/prises.h"

ServeurLien::ServeurLien(quint16 port, const QString &phrase, QObject *parent)
    : QObject(parent), m_port(port), m_format(FormatLien::serveur(phrase))
{
    m_reprise.setInterval(450);
    m_reprise.setSingleShot(true);
    connect(&m_reprise, &QTimer::timeout, this, &ServeurLien::ecouter);
    connect(&m_serveur, &QTcpServer::newConnection, this, &ServeurLien::accueillir);
    connect(&m_serveur, &QTcpServer::acceptError, this, [this] {
        writeLog("ServeurLien -> Except " + m_serveur.errorString());
        m_serveur.close();
        m_reprise.start();
    });
}

void ServeurLien::ecouter()
{
    if (m_serveur.isListening())
        return;
    if (m_serveur.listen(QHostAddress::LocalHost, m_port)) {
        m_signale = false;
        return;
    }
    if (!m_signale)
        writeLog(QString("ServeurLien.ecouter -> Except port %1 : %2").arg(m_port).arg(m_serveur.errorString()));
    m_signale = true;
    m_reprise.start();
}

void ServeurLien::fermer()
{
    m_reprise.stop();
    m_serveur.close();
    for (Lien *lien : QList(m_liens))
        lien->fermer();
}

void ServeurLien::accueillir()
{
    while (QTcpSocket *socket = m_serveur.nextPendingConnection()) {
        const auto client = priseDuClient(socket->peerAddress(), socket->peerPort(), socket->localPort());
        if (!client || !client->estAMoi()) {
            writeLog("ServeurLien.accueillir -> Except connexion d'un autre utilisateur", LOG_tcp);
            socket->abort();
            socket->deleteLater();
            continue;
        }
        auto *lien = new Lien(socket, m_format, this);
        m_liens.append(lien);
        lien->traiter = [this, lien](int code, const QString &texte) {
            if (code == 0)
                lien->fermer();
            else if (traiter)
                traiter(*lien, code, texte);
        };
        connect(lien, &Lien::ferme, this, [this, lien] {
            m_liens.removeOne(lien);
            emit ferme(lien);
            lien->deleteLater();
        });
        lien->ecrire("00000" + m_format.fin);
    }
}
