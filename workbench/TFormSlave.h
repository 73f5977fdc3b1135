#pragma once

#include "projects/constantes.h"
#include "runtime/link/Lien.h"
#include "runtime/link/codesLien.h"

// The workbench's end of the link to the task server. Only the launcher opens it. Whoever shows something of the task
// server's connects to the signals; they come on the main thread, in the order of the messages.
class TFormSlave : public QObject
{
    Q_OBJECT
public:
    explicit TFormSlave(quint16 port, QObject *parent = nullptr);

    void connecter(); // drops a former connection; then `connecte` or `deconnecte` follows
    void deconnecter();
    bool estConnecte() const { return m_lien && m_lien->ouvert(); }

    quint16 port() const { return m_port; }

    // False when the link is closed; the message is not kept. While the task server is being started again, it waits
    // for that one.
    bool SENDMSG(MsgServeur::Code code, const QString &texte = {});
    // True once the task server has told that it ends because somebody asked it to.
    bool congeRecu() const { return m_conge; }
    // The launcher tells when it starts the task server again after a crash, and when that one is ready.
    void annoncerRelance(bool enCours);
    // Tells that the user is through with changing something.
    enum Change { PROJET = 3, OPTIONS_PROJET = 4, ANALYSE = 5 };
    void SignalerChangement(Change change, int projet, int profil = 0);

signals:
    void connecte();
    void deconnecte(); // or never connected
    void relance(bool enCours);

    // Of the task server's start: the step under way, "STOP" when it failed, empty once it is ready.
    void etatDemarrage(const QString &etat);

    void progression(IdsRapport ids, int valeur);
    void finAnalyse(IdsRapport ids);
    void debutAnalyse(IdsRapport ids);
    void etatAnalyse(IdsRapport ids, QString etat);
    void incident(IdsRapport ids, bool actif);
    void vitesse(const QString &texte);        // kilobytes a second
    void finSauvegarde(const QString &erreur); // empty after success
    void finRestauration(const QString &erreur, const QString &avis = {});
    void finNettoyage();
    void credits(const QString &message); // for TGestionVJX::LireMessage
    void captcha(bool attendu);

private:
    void traiter(int code, const QString &texte);

    const quint16 m_port;
    QPointer<Lien> m_lien;
    bool m_conge = false, m_relance = false;
    QList<std::pair<MsgServeur::Code, QString>> m_attente; // messages for the new task server
};
