#include "taskserver/TGestionMessageAlerteKRV.h"

static auto memeProfil(const IdsRapport &ids)
{
    return [ids](const TGestionMessageAlerteKRV::Tache &t) {
        return t.ids.projet == ids.projet && t.ids.profil == ids.profil;
    };
}

// Under the lock.
TGestionMessageAlerteKRV::Tache &TGestionMessageAlerteKRV::tache(const IdsRapport &ids)
{
    const auto place = std::find_if(m_taches.begin(), m_taches.end(), memeProfil(ids));
    if (place != m_taches.end())
        return *place;
    m_taches.append({ids});
    return m_taches.last();
}

void TGestionMessageAlerteKRV::SignalerEtat(const IdsRapport &ids, int etat)
{
    bool nouveau;
    {
        const QMutexLocker garde(&m_verrou);
        if (etat == FINIE && std::none_of(m_taches.begin(), m_taches.end(), memeProfil(ids)))
            return; // deleted, not done
        Tache &t = tache(ids);
        nouveau = t.etat != etat;
        t.etat = etat;
        if (etat == FINIE)
            m_taches.removeIf(memeProfil(ids));
    }
    emit change();
    if (nouveau && etat > 2 && !muette)
        emit aNotifier(ids, etat);
}

void TGestionMessageAlerteKRV::SignalerProgression(const IdsRapport &ids, int pourcent)
{
    if (ids.projet == PROJET_SERVEUR)
        return;
    {
        const QMutexLocker garde(&m_verrou);
        tache(ids).pourcent = pourcent;
    }
    emit change();
}

void TGestionMessageAlerteKRV::SignalerVitesse(qint64 octetsParSeconde)
{
    {
        const QMutexLocker garde(&m_verrou);
        m_vitesse = octetsParSeconde;
    }
    emit change();
}

void TGestionMessageAlerteKRV::RetirerTache(const IdsRapport &ids)
{
    {
        const QMutexLocker garde(&m_verrou);
        m_taches.removeIf(memeProfil(ids));
    }
    emit change();
}

QList<TGestionMessageAlerteKRV::Tache> TGestionMessageAlerteKRV::taches() const
{
    const QMutexLocker garde(&m_verrou);
    return m_taches;
}

qint64 TGestionMessageAlerteKRV::vitesse() const
{
    const QMutexLocker garde(&m_verrou);
    return m_vitesse;
}
