/*
 * Connects the module program to the workbench over a local socket, sends its messages and hands
 * on what arrives. Answers carry no request number, so m_demandes matches them by order alone.
 * Connecter must run first: without a link SENDMSG returns false.
 */
#include "moduleshell/TFormSlave.h"

TFormSlave::TFormSlave(const QString &jeton, quint16 port, QObject *parent) : QObject(parent), m_port(port)
{
    const ChampsLien champs(DechiffrerTexte(jeton, phrase(Phrase::Jeton)), 2);
    m_identite = champs.texte(0);
    m_phrase = champs.texte(1);
}

void TFormSlave::Connecter(WId fenetre)
{
    auto *socket = new QTcpSocket;
    m_lien = new Lien(socket, FormatLien::client(m_phrase), this);
    m_lien->traiter = [this](int code, const QString &texte) {
        if (code != MsgHote::QUESTION && code != MsgHote::ACCORD) {
            if (traiter)
                traiter(code, texte);
        } else if (!m_demandes.isEmpty()) {
            // The request leaves the queue before its function runs, so that one which asks again
            // doesn't disturb the order.
            m_demandes.dequeue()(texte == "true");
        }
    };
    connect(socket, &QTcpSocket::connected, this,
            [=, this] { SENDMSG(MsgHote::BONJOUR, m_identite + '#' + QString::number(fenetre)); });
    connect(socket, &QTcpSocket::errorOccurred, this, &TFormSlave::fermer);
    connect(m_lien, &Lien::ferme, this, &TFormSlave::fermer);
    socket->connectToHost(QHostAddress::LocalHost, m_port);
}

void TFormSlave::fermer()
{
    // A socket error and the closing of the link can both lead here; the second call finds no link
    // and does nothing.
    if (!m_lien)
        return;
    // Deleted later because the call may come from the link's own signal. The pointer is cleared
    // before the answers go out, so that a new request made by one of them is refused at once and
    // not queued.
    m_lien->deleteLater();
    m_lien.clear();
    while (!m_demandes.isEmpty())
        m_demandes.dequeue()(false);
    emit ferme();
}

bool TFormSlave::SENDMSG(MsgHote::Code code, const QString &texte)
{
    if (!m_lien || !m_lien->ouvert())
        return false;
    m_lien->envoyer(code, texte);
    return true;
}

static QString trois(int genre, int id1, int id2)
{
    return QString("%1#%2#%3").arg(genre).arg(id1).arg(id2);
}

void TFormSlave::DemanderAccord(int genre, int id1, int id2, const std::function<void(bool)> &suite)
{
    // Queued only once it is sent, since a request that never left would take the answer of the
    // next one.
    if (SENDMSG(MsgHote::ACCORD, trois(genre, id1, id2)))
        m_demandes.enqueue(suite);
    else
        suite(false);
}

void TFormSlave::SignalerModification(int genre, int id1, int id2)
{
    SENDMSG(MsgHote::RENDU, trois(genre, id1, id2));
}

void TFormSlave::SignalerModelesExport(bool styles)
{
    SENDMSG(MsgHote::MODELES, styles ? "1#" : "0#");
}
