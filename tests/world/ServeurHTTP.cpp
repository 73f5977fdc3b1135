#include "tests/world/ServeurHTTP.h"

#include <QPointer>
#include <QTcpSocket>
#include <QTimer>

QByteArray decoderPourcents(QByteArray texte)
{
    return QByteArray::fromPercentEncoding(texte.replace('+', ' '));
}

static QByteArray chercher(const QList<std::pair<QByteArray, QByteArray>> &paires, const char *nom)
{
    for (const auto &[cle, valeur] : paires)
        if (cle.compare(nom, Qt::CaseInsensitive) == 0)
            return valeur;
    return {};
}

QByteArray Demande::champ(const char *nom) const
{
    return chercher(champs, nom);
}
bool Demande::aChamp(const char *nom) const
{
    return std::any_of(champs.begin(), champs.end(), [&](const auto &c) { return c.first == nom; });
}
QByteArray Demande::entete(const char *nom) const
{
    return chercher(entetes, nom);
}

static void lireChamps(const QByteArray &texte, Demande &demande)
{
    for (const QByteArray &paire : texte.split('&')) {
        const qsizetype p = paire.indexOf('=');
        if (!paire.isEmpty())
            demande.champs.append(
                {decoderPourcents(paire.left(p)), p < 0 ? QByteArray() : decoderPourcents(paire.mid(p + 1))});
    }
}

// Takes a whole request off the buffer, or nothing.
static std::optional<Demande> prendre(QByteArray &tampon)
{
    const qsizetype fin = tampon.indexOf("\r\n\r\n");
    if (fin < 0)
        return {};
    Demande demande;
    const QList<QByteArray> lignes = tampon.left(fin).split('\n');
    for (const QByteArray &ligne : lignes.mid(1))
        if (const qsizetype p = ligne.indexOf(':'); p > 0)
            demande.entetes.append({ligne.left(p), ligne.mid(p + 1).trimmed()});
    const qsizetype taille = demande.entete("Content-Length").toLongLong();
    if (tampon.size() < fin + 4 + taille)
        return {};
    demande.corps = tampon.mid(fin + 4, taille);
    tampon.remove(0, fin + 4 + taille);

    const QList<QByteArray> debut = lignes.first().trimmed().split(' ');
    demande.methode = debut.first();
    const QByteArray adresse = demande.adresse = debut.value(1);
    const qsizetype question = adresse.indexOf('?');
    demande.chemin = decoderPourcents(question < 0 ? adresse : adresse.left(question));
    if (question >= 0)
        lireChamps(adresse.mid(question + 1), demande);
    if (demande.entete("Content-Type").startsWith("application/x-www-form-urlencoded"))
        lireChamps(demande.corps, demande);
    return demande;
}

static void envoyer(QTcpSocket *client, const Reponse &r, bool sansCorps)
{
    QByteArray texte = "HTTP/1.1 " + QByteArray::number(r.statut) +
                       " -\r\nContent-Length: " + QByteArray::number(r.corps.size()) + "\r\nContent-Type: " + r.type +
                       "\r\n";
    for (const auto &[nom, valeur] : r.entetes)
        texte += nom + ": " + valeur + "\r\n";
    texte += "\r\n";
    client->write(texte + r.corps.left(sansCorps ? 0 : r.coupee ? r.corps.size() / 2 : r.corps.size()));
    if (r.coupee)
        client->disconnectFromHost();
    if (!r.sansFin.isEmpty())
        QObject::connect(client, &QTcpSocket::bytesWritten, client, [client, encore = r.sansFin] {
            if (client->bytesToWrite() < encore.size())
                client->write(encore);
        });
}

ServeurHTTP::ServeurHTTP(std::function<Reponse(const Demande &)> repondre, QObject *parent)
    : QObject(parent), m_serveur(this), m_repondre(std::move(repondre))
{
    connect(&m_serveur, &QTcpServer::newConnection, this, [this] {
        for (; QTcpSocket *client = m_serveur.nextPendingConnection(); ++m_connexions)
            accueillir(client);
    });
}

bool ServeurHTTP::ecouter(quint16 port)
{
    return m_serveur.listen(QHostAddress::LocalHost, port);
}

void ServeurHTTP::accueillir(QTcpSocket *client)
{
    client->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
    connect(client, &QTcpSocket::readyRead, client, [this, client, tampon = QByteArray()]() mutable {
        tampon += client->readAll();
        while (const std::optional<Demande> demande = prendre(tampon)) {
            const Reponse reponse = m_repondre(*demande);
            const auto repondre = [=, sansCorps = demande->methode == "HEAD"] { envoyer(client, reponse, sansCorps); };
            if (reponse.delai > 0)
                QTimer::singleShot(reponse.delai, client, repondre);
            else
                repondre();
        }
    });
}
