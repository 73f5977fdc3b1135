#include "collection/AllureSite.h"

#include <utility>

using namespace std::chrono_literals;

static constexpr auto PREMIERE_ATTENTE = 300ms, ATTENTE_MAX = 60'000ms;
static constexpr auto PREMIER_ECART = 120ms, ECART_MIN = 10ms, ECART_MAX = 10'000ms;
// Answers that prove a pace; that make one refusal look like chance; the most before it tries what was refused.
static constexpr int ESSAI = 10, CHANCE = 50, PATIENCE_MAX = 1'000;

void AllureSite::regler(int largeur, Duree pause)
{
    const bool ralentie = m_vitesse.largeur < m_largeurMax;
    m_vitesse.largeur = ralentie ? std::min(m_vitesse.largeur, largeur) : largeur;
    m_largeurMax = largeur;
    m_pause = pause;
    if (std::exchange(m_attente, 0ms) > 0ms) // the last run has ended in a ban
        m_prudence = std::max(m_prudence, Horloge::now() + 3 * (m_dernierRefus - m_debutDesRefus));
    m_libre = {};
}

Instant AllureSite::prochainDepart(int enVol) const
{
    const int largeur = m_attente > 0ms ? 1 : m_vitesse.largeur; // after a refusal one asks alone
    if (enVol >= largeur)
        return JAMAIS;
    return std::max(m_libre, m_dernierDepart + m_vitesse.ecart);
}

void AllureSite::reussir(Instant maintenant, Instant depart)
{
    finir(maintenant);
    if (depart <= m_dernierRefus)
        return;
    if (std::exchange(m_attente, 0ms) > 0ms) // after a long ban it is long before it risks the next one
        m_prudence = maintenant + 3 * (maintenant - m_debutDesRefus);
    ++m_reussies;
    if (maintenant >= m_prudence)
        accelerer();
}

void AllureSite::accelerer()
{
    if (m_vitesse.ecart == 0ms && m_vitesse.largeur == m_largeurMax)
        return;
    const bool auBord = m_vitesse.ecart <= m_vitesse.refuse * 107 / 100;
    if (m_reussies < (auBord ? m_patience : ESSAI))
        return;
    m_eprouvee = m_vitesse;
    m_essai = true;
    m_reussies = 0;
    if (m_vitesse.ecart == 0ms) {
        ++m_vitesse.largeur;
        return;
    }
    if (auBord) // the site may have changed
        m_vitesse.refuse /= 2;
    m_vitesse.ecart = std::max(m_vitesse.refuse * 107 / 100, m_vitesse.ecart * 7 / 10);
    if (m_vitesse.ecart < std::max<Duree>(ECART_MIN, m_pause))
        m_vitesse.ecart = 0ms;
}

void AllureSite::refuser(Instant maintenant, Instant depart, int enVol, Duree demandee)
{
    finir(maintenant);
    if (depart <= m_dernierRefus) { // the same refusal; how many at a time did get an answer?
        if (m_vitesse.largeur < m_largeurMax && --m_vitesse.largeur == 1) {
            m_excuse = false;
            espacer();
        }
        return;
    }
    m_dernierRefus = maintenant;
    const bool encore = m_attente > 0ms;
    if (!encore)
        m_debutDesRefus = maintenant;
    m_attente = encore ? std::min<Duree>(2 * m_attente, ATTENTE_MAX) : PREMIERE_ATTENTE;
    m_libre = maintenant + (demandee > 0ms ? demandee : m_attente);

    const bool excuse = std::exchange(m_excuse, false);
    if (encore) {
        if (excuse)
            espacer();
    } else if (m_essai && m_reussies < ESSAI) {
        m_eprouvee.refuse = std::max(m_eprouvee.refuse, m_vitesse.ecart);
        m_vitesse = m_eprouvee;
        m_patience = std::min(2 * m_patience, PATIENCE_MAX);
    } else if (m_vitesse.ecart == 0ms && m_vitesse.largeur == m_largeurMax && enVol > 2) {
        m_vitesse.largeur = enVol - 1;
        m_excuse = true;
    } else if (m_reussies >= CHANCE) {
        m_excuse = true;
    } else {
        espacer();
    }
    m_essai = false;
    m_reussies = 0;
}

void AllureSite::patienter(Instant maintenant, Duree demandee)
{
    m_libre = std::max(m_libre, maintenant + std::max<Duree>(demandee, PREMIERE_ATTENTE));
}

void AllureSite::espacer()
{
    const Duree premier = std::max<Duree>(PREMIER_ECART, 2 * m_pause);
    const Duree ecart = m_vitesse.ecart * (m_reussies < ESSAI ? 200 : 107) / 100;
    m_vitesse = {m_largeurMax, std::max(premier, std::min<Duree>(ecart, ECART_MAX)), m_vitesse.ecart};
}
