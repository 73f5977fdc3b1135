#include "workbench/TFormSlave.h"

#include "runtime/TGestionnaireLogKRVV4.h"

static const QString DEMARRAGE = "-100";

static IdsRapport ids(const ChampsLien &champs, bool rapport = false)
{
    return {champs.entier(0), champs.entier(1), rapport ? champs.entier(2) : -1};
}

// The messages of the task server: how many fields each has, and the signal that it becomes.
static const struct
{
    int code;
    int champs;
    void (*annoncer)(TFormSlave &, const ChampsLien &);
} MESSAGES[] = {
    {MsgAtelier::PROGRESSION, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.progression(ids(c), c.entier(2)); }},
    {MsgAtelier::FIN_ANALYSE, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.finAnalyse(ids(c, true)); }},
    {MsgAtelier::DEBUT_ANALYSE, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.debutAnalyse(ids(c, true)); }},
    {MsgAtelier::ETAT, 3,
     [](TFormSlave &s, const ChampsLien &c) {
         if (c.texte(0) == DEMARRAGE)
             emit s.etatDemarrage(c.texte(2));
         else
             emit s.etatAnalyse(ids(c), c.texte(2));
     }},
    {MsgAtelier::INCIDENT, 3, [](TFormSlave &s, const ChampsLien &c) { emit s.incident(ids(c), c.texte(2) != "F"); }},
    {MsgAtelier::VITESSE, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.vitesse(c.texte(0)); }},
    {MsgAtelier::FIN_SAUVEGARDE, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.finSauvegarde(c.texte(0)); }},
    {MsgAtelier::FIN_RESTAURATION, 2,
     [](TFormSlave &s, const ChampsLien &c) {
         const bool reussie = c.texte(0) == "T";
         emit s.finRestauration(reussie ? QString() : c.texte(1), reussie ? c.texte(1) : QString());
     }},
    {MsgAtelier::FIN_NETTOYAGE, 0, [](TFormSlave &s, const ChampsLien &) { emit s.finNettoyage(); }},
    {MsgAtelier::CREDITS, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.credits(c.texte(0)); }},
    {MsgAtelier::CAPTCHA, 1, [](TFormSlave &s, const ChampsLien &c) { emit s.captcha(c.texte(0) == "ON"); }},
};

TFormSlave::TFormSlave(quint16 port, QObject *parent) : QObject(parent), m_port(port) {}

void TFormSlave::connecter()
{
    deconnecter();
    m_conge = false;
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

bool TFormSlave::SENDMSG(MsgServeur::Code code, const QString &texte)
{
    writeLog(QString("TFormSlave.SENDMSG -> Msg=%1 S=%2").arg(code).arg(texte), LOG_tcp);
    if (m_relance && code != MsgServeur::BONJOUR && code != MsgServeur::ARRET) {
        m_attente.append({code, texte});
        return true;
    }
    if (!estConnecte())
        return false;
    m_lien->envoyer(code, texte);
    return true;
}

void TFormSlave::annoncerRelance(bool enCours)
{
    m_relance = enCours;
    if (!enCours)
        for (const auto &[code, texte] : std::exchange(m_attente, {}))
            SENDMSG(code, texte);
    emit relance(enCours);
}

void TFormSlave::SignalerChangement(Change change, int projet, int profil)
{
    SENDMSG(MsgServeur::CHANGEMENT, QString("%1#%2#%3").arg(change).arg(projet).arg(profil));
}

void TFormSlave::traiter(int code, const QString &texte)
{
    if (code == MsgAtelier::ARRET) {
        m_conge = true;
        return;
    }
    for (const auto &message : MESSAGES)
        if (message.code == code)
            return message.annoncer(*this, ChampsLien(texte, message.champs));
    writeLog(QString("TFormSlave.traiter -> Msg=%1 sans effet").arg(code));
}
