#pragma once

#include "projects/constantes.h"
#include "runtime/Lien.h"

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

    // False when the link is closed; the message is not kept.
    bool SENDMSG(int code, const QString &texte = {});
    // Tells that something changed: kind 3 or 4 with a project and 0, kind 5 with a project and a profile.
    void SignalerChangement(int genre, int id1, int id2);

signals:
    void connecte();
    void deconnecte(); // or never connected

    // Message 07 of the start: the step under way, "STOP" when it failed, empty once the task server is ready.
    void etatDemarrage(const QString &etat);

    void progression(IdsRapport ids, int valeur);   // 03
    void finAnalyse(IdsRapport ids);                // 05
    void debutAnalyse(IdsRapport ids);              // 06
    void etatAnalyse(IdsRapport ids, QString etat); // 07
    void incident(IdsRapport ids, bool actif);      // 09
    void vitesse(const QString &texte);             // 13, kilobytes a second
    void finSauvegarde(const QString &erreur);      // 16, empty after success
    void finRestauration(const QString &erreur);    // 18
    void credits(const QString &message);           // 28, for TGestionVJX::LireMessage
    void captcha(bool attendu);                     // 46

private:
    void traiter(int code, const QString &texte);

    const quint16 m_port;
    QPointer<Lien> m_lien;
};
