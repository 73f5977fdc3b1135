#pragma once

#include "projects/TGestionVJX.h"
#include "projects/constantes.h"
#include "runtime/link/ServeurLien.h"

#include <QMutex>

// The task server's hub: it hears the workbenches and tells them what happens. Any thread may send; the messages leave
// from the main thread, in the order of the calls, to every connection that said hello (01).
class TFormSERV : public QObject
{
    Q_OBJECT
public:
    explicit TFormSERV(quint16 port, QObject *parent = nullptr);

    void ecouter() { m_serveur.ecouter(); }
    // The program is about to end: who hears it won't take the closed link for a crash.
    void annoncerArret();
    void fermer();
    quint16 port() const { return m_serveur.port(); }

    // The step of the start under way, "STOP" after a failure, empty once everything runs. Main thread.
    void changerEtatDemarrage(const QString &etat);

    void sendRefreshProgression(const IdsRapport &ids, int progression);
    void sendFinAnalyse(const IdsRapport &ids);
    void sendDebAnalyse(const IdsRapport &ids);
    void sendRefreshEtat(const IdsRapport &ids, const QString &etat);
    void UpdateEtatInccident(const IdsRapport &ids, bool incident);
    void SendRefreshSpeed(const QString &vitesse);
    void SendFinSauvegard(const QString &erreur); // empty after success
    void SendFinNettoyage(const QString &erreur); // likewise
    void SendFinRestauration(const QString &erreur) { finirRestauration(false, erreur); }
    void finirRestauration(bool reussie, const QString &texte); // of an import: its notice, or what went wrong
    void captchaGoogle(const QString &texte);
    // The query credits. Nothing is sent while the start is under way. Main thread.
    void InformerVJX(const TGestionVJX &credits);

    // Gets every message but the hello.
    std::function<void(int code, const QString &texte)> traiter;
    // Runs before a hello is answered.
    std::function<void()> accueillir;
    std::function<TGestionVJX()> credits = [] { return TGestionVJX(); };

signals:
    void analyseFinie(IdsRapport ids); // with each sendFinAnalyse, on its thread

private:
    void recevoir(Lien &lien, int code, const QString &texte);
    void diffuser(int code, const QString &texte);
    void annoncer(int code, const IdsRapport &ids, const QString &dernier);
    void envoyerEtat();
    void vider();

    ServeurLien m_serveur;
    QList<Lien *> m_accueillis;
    QString m_etat;
    QMutex m_verrou;
    QList<std::pair<int, QString>> m_aEnvoyer;
};
