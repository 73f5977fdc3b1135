#pragma once

#include "projects/constantes.h"

#include <QMutex>
#include <QObject>

#include <atomic>

// What the tray shows: the tasks under way and the collecting speed. Any thread may report.
class TGestionMessageAlerteKRV : public QObject
{
    Q_OBJECT
public:
    enum Etat { EN_COURS = 0, EN_PAUSE = 1, FINIE = 3, INCIDENT = 4, ARRETEE = 5, SANS_CREDITS = 6 };
    struct Tache
    {
        IdsRapport ids;
        int etat = EN_COURS;
        int pourcent = 0;
    };

    // An ended task leaves the list. States above 2 raise a notification, each once.
    void SignalerEtat(const IdsRapport &ids, int etat);
    void SignalerProgression(const IdsRapport &ids, int pourcent);
    void SignalerVitesse(qint64 octetsParSeconde);
    void RetirerTache(const IdsRapport &ids);

    QList<Tache> taches() const;
    qint64 vitesse() const;

    std::atomic<bool> muette = false; // no notifications, whatever the user's own switch says

signals:
    void change();
    void aNotifier(IdsRapport ids, int etat);

private:
    Tache &tache(const IdsRapport &ids);

    mutable QMutex m_verrou;
    QList<Tache> m_taches;
    qint64 m_vitesse = 0;
};
