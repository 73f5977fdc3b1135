#include "runtime/link/Lien.h"

#include "platform/Erreur.h"
#include "platform/pannes.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/link/prises.h"
#include "runtime/noterException.h"

QByteArray FormatLien::ligne(int code, const QString &texte) const
{
    return ChiffrerTexte(QString("%1").arg(code, 2, 10, QChar('0')) + texte, phrase).toLatin1() + fin;
}

ChampsLien::ChampsLien(const QString &texte, int nombre)
{
    qsizetype debut = 0;
    for (qsizetype fin; m_champs.size() < nombre - 1 && (fin = texte.indexOf('#', debut)) >= 0; debut = fin + 1)
        m_champs.append(texte.sliced(debut, fin - debut));
    m_champs.append(texte.sliced(debut));
}

int ChampsLien::entier(int i) const
{
    bool bon = false;
    const int valeur = texte(i).toInt(&bon);
    if (!bon)
        throw Erreur("Nombre attendu dans un message : " + texte(i));
    return valeur;
}

Lien::Lien(QTcpSocket *socket, const FormatLien &format, QObject *parent)
    : QObject(parent), m_socket(socket), m_format(format)
{
    socket->setParent(this);
    socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    connect(socket, &QTcpSocket::connected, this, &Lien::verifierServeur);
    connect(socket, &QTcpSocket::readyRead, this, &Lien::lire);
    connect(socket, &QTcpSocket::disconnected, this, &Lien::ferme);
}

void Lien::verifierServeur()
{
    const auto serveur = priseEnEcoute(m_socket->peerPort());
    if (serveur && serveur->estAMoi())
        return;
    if (serveur) // else it has just ended
        writeLog("Lien.verifierServeur -> Except serveur d'un autre utilisateur");
    m_fini = true;
    m_socket->abort();
}

void Lien::ecrire(const QByteArray &ligne)
{
    if (!ouvert())
        return;
    m_socket->write(ligne);
    m_socket->flush(); // the peer may have closed its sending side already
}

void Lien::fermer()
{
    m_fini = true;
    m_recu.clear();
    m_socket->disconnectFromHost();
}

void Lien::lire()
{
    if (m_lecture) // the call that is under way takes these lines too
        return;
    m_lecture = true;
    const QPointer<Lien> moi(this);
    while (!m_fini) {
        m_recu += m_socket->readAll();
        const qsizetype fin = m_recu.indexOf(m_format.finRecue, m_vu);
        if ((fin < 0 ? m_recu.size() : fin) > m_format.limite) {
            writeLog("Lien.lire -> Except ligne trop longue", LOG_tcp);
            fermer();
            break;
        }
        if (fin < 0) {
            m_vu = m_recu.size();
            break;
        }
        const QByteArray ligne = m_recu.left(fin);
        m_recu.remove(0, fin + 1);
        m_vu = 0;
        traiterLigne(ligne);
        if (!moi)
            return;
    }
    m_lecture = false;
}

void Lien::traiterLigne(QByteArray ligne)
{
    ligne.replace('\r', "").replace('\n', "");
    if (ligne.isEmpty() || (m_format.accueilIgnore && ligne == "00000"))
        return;
    int code = 0;
    QString texte;
    try {
        texte = DechiffrerTexte(QString::fromLatin1(ligne), m_format.phrase);
        bool bon = false;
        code = QStringView(texte).left(2).toInt(&bon);
        if (!bon)
            code = 0;
    } catch (const Erreur &) {
    }
    writeLog(QString("Lien.traiterLigne -> Msg=%1").arg(code), LOG_tcp);
    try {
        if (traiter)
            traiter(code, texte.mid(2));
    } catch (const std::exception &e) {
        noterException(QString("Lien.traiterLigne -> Except code=%1 msg=%2 (%3)")
                           .arg(code)
                           .arg(QString::fromUtf8(e.what()), lieuDe(e)));
    }
}
