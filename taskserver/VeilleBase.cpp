#include "taskserver/VeilleBase.h"

#include "platform/Erreur.h"
#include "querystores/ValsPrm.h"
#include "resources/texts/screens/TextesBase.h"
#include "runtime/TGestionnaireLogKRVV4.h"

VeilleBase::VeilleBase(const ServeurBase &serveur, const Delais &delais, QObject *parent)
    : QObject(parent), m_serveur(serveur), m_delais(delais)
{
    connect(&m_horloge, &QTimer::timeout, this, &VeilleBase::regarder);
    m_horloge.start(delais.regard);
}

void VeilleBase::regarder()
{
    if (m_serveur.enMarche()) {
        const QString place = m_serveur.manqueDePlace();
        const bool change = std::exchange(m_place, place) != place;
        if (std::exchange(m_absente, false) || change)
            place.isEmpty() ? emit revenue() : emit pleine(place);
        return;
    }
    m_place.clear();
    if (!std::exchange(m_absente, true))
        emit absente({});
    if (m_relance.enCours() || !m_prochaineRelance.hasExpired())
        return;

    writeLog("VeilleBase.regarder -> relance");
    m_prochaineRelance.setRemainingTime(m_delais.relance);
    m_relance.lancer(
        [serveur = m_serveur]() mutable {
            if (!serveur.existe()) // its disk may be gone: an empty one must not take its place
                throw Erreur(TextesBase::introuvable());
            serveur.demarrer();
        },
        {},
        [this](const QString &erreur) {
            if (m_absente && !erreur.isEmpty())
                emit absente(erreur);
        });
}

void relancerServeurPerime()
{
    if (LireValsPrm().autreServeur())
        return;
    ServeurBase serveur;
    if (!serveur.perime())
        return;
    writeLog("VeilleBase.relancerServeurPerime -> relance");
    serveur.arreter();
    serveur.demarrer();
}
