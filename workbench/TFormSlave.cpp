#include "workbench/TFormSlave.h"

#include "runtime/TGestionnaireLogKRVV4.h"

static const QString DEMARRAGE = "-100";

static IdsRapport ids(const ChampsLien &champs, bool rapport = false)
{
    return {champs.entier(0), champs.entier(1), rapport ? champs.entier(2) : -1};
}

// What each message of the task server means: its code, how many fields it has, and the signal that it becomes.
static const struct
{
    int code;
    int champs;
    void (*annoncer)(TFormSlave &, const ChampsLien &);
} MESSAGES[] = {
    {3, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.progression(ids(c), c.entier(2)); }},
    {5, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.finAnalyse(ids(c, true)); }},
    {6, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.debutAnalyse(ids(c, true)); }},
    {7, 3,
     [](TFormSlave &s, const ChampsLien &c) {
         if (c.texte(0) == DEMARRAGE)
             emit s.etatDemarrage(c.texte(2));
         else
             emit s.etatAnalyse(ids(c), c.texte(2));
     }},
    {9, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.incident(ids(c), c.texte(2) != "F"); }},
    {13, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.vitesse(c.texte(0)); }},
    {16, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.finSauvegarde(c.texte(0)); }},
    {18, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.finRestauration(c.texte(0)); }},
    {28, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.credits(c.texte(0)); }},
    {46, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.captcha(c.texte(0) == "ON"); }},
};

TFormSlave::TFormSlave(quint16 port, QObject *parent) : QObject(parent), m_port(port) {}

void TFormSlave::connecter()
{
    deconnecter();
    auto *socket = new QTcpSocket;
    Lien *lien = m_lien = new Lien(socket, FormatLien::client(phrase(Phrase::Lien)), this);
    lien->traiter = [this](int code, const QString &texte) { traiter(code, texte); };
    connect(socket, &QTcpSocket::connected, this, [this, lien] {
        if (lien == m_lien)
            emit connecte();
    });
    connect(socket, &QTcpSocket::stateChanged, this, [this, lien](QAbstractSocket::SocketState etat) {
        if (etat != QAbstractSocket::UnconnectedState || lien != m_lien)
            return;
        m_lien.clear();
        lien->deleteLater();
        emit deconnecte();
    });
    socket->connectToHost(QHostAddress::LocalHost, m_port);
}

void TFormSlave::deconnecter()
{
    if (Lien *lien = m_lien) {
        m_lien.clear(); // nobody hears of a closing that was asked for
        lien->fermer();
        lien->deleteLater();
    }
}

bool TFormSlave::SENDMSG(int code, const QString &texte)
{
    writeLog(QString("TFormSlave.SENDMSG -> Msg=%1 S=%2").arg(code).arg(texte), LOG_tcp);
    if (!estConnecte())
        return false;
    m_lien->envoyer(code, texte);
    return true;
}

void TFormSlave::SignalerChangement(int genre, int id1, int id2)
{
    SENDMSG(40, QString("%1#%2#%3").arg(genre).arg(id1).arg(id2));
}

void TFormSlave::traiter(int code, const QString &texte)
{
    for (const auto &message : MESSAGES)
        if (message.code == code)
            return message.annoncer(*this, ChampsLien(texte, message.champs));
    writeLog(QString("TFormSlave.traiter -> Msg=%1 sans effet").arg(code));
}
