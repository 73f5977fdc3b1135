#pragma once

#include "collection/temps.h"

// How fast one site may be asked. It is told what became of each request and says when the next one may leave: at full
// speed until the site refuses one, then after a pause and more slowly, and faster again only while all goes well.
class AllureSite
{
public:
    using Duree = std::chrono::milliseconds;

    // Full speed: that many requests at a time, and a pause after each answer. What it has learned of the site stays.
    void regler(int largeur, Duree pause);

    // JAMAIS: an answer must come first. `enVol` requests are under way.
    Instant prochainDepart(int enVol) const;
    void partir(Instant maintenant) { m_dernierDepart = maintenant; }

    // The answer to a request that left at `depart`; `enVol` counts it too.
    void finir(Instant maintenant) { m_libre = std::max(m_libre, maintenant + m_pause); }
    void reussir(Instant maintenant, Instant depart);
    // `demandee` is the pause that the site asks for; 0 when it names none.
    void refuser(Instant maintenant, Instant depart, int enVol, Duree demandee);
    // A refusal that doesn't concern the pace: only a pause.
    void patienter(Instant maintenant, Duree demandee);
    // Whether nothing was answered since the last refusal.
    bool refuse() const { return m_attente > Duree::zero(); }
    // Of the last ones, between which nothing was answered.
    Instant debutDesRefus() const { return m_debutDesRefus; }

private:
    struct Vitesse
    {
        int largeur = 1; // requests at a time
        Duree ecart{};   // from one departure to the next
        Duree refuse{};  // the longest one that the site didn't bear
    };
    void espacer();
    void accelerer();

    int m_largeurMax = 1;
    Duree m_pause{};
    Vitesse m_vitesse;
    Vitesse m_eprouvee;   // held before the last attempt to go faster,
    bool m_essai = false; // which is still under way
    int m_reussies = 0;   // answers since the pace changed,
    int m_patience = 50;  // and how many it takes to try again what was refused

    Duree m_attente{};     // the pause after the last refusal, until an answer comes
    bool m_excuse = false; // that refusal may have been chance, or for too many at a time
    Instant m_dernierDepart{}, m_libre{}, m_dernierRefus{}, m_debutDesRefus{};
    Instant m_prudence{}; // no faster before this
};
