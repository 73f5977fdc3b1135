#pragma once

#include "collection/engines/RequeteMoteur.h"
#include "runtime/database/SourceRequetes.h"

// Where every request that was taken ends: it is written with its results, or it waits again. Either frees its place.
class EcritureRequetes
{
public:
    // For `repit` milliseconds, a report whose results the database refused takes no request, and nothing is written
    // after an outage.
    EcritureRequetes(SourceRequetes &base, int repit) : m_base(base), m_repit(repit) {}

    // It has its state, and is written with the others by ecrire().
    void ajouter(RequeteMoteur &&requete) { m_finies.push_back(std::move(requete)); }
    // Never throws: what is refused waits again, and what an outage holds up is kept for the next call.
    void ecrire();
    // The report goes: what can't be written now waits again.
    void lacher(const RapportMoteurs &rapport);

    // It waits again, once ecrireRendues() has told the database.
    void rendre(const RequeteMoteur &requete);
    void ecrireRendues(RapportMoteurs &rapport);

private:
    void ecrire(std::list<RequeteMoteur> &requetes);
    void ecrireResultats(const std::list<RequeteMoteur> &requetes);

    SourceRequetes &m_base;
    const std::chrono::milliseconds m_repit;
    std::list<RequeteMoteur> m_finies;
    Instant m_pasAvant = {};
    QHash<std::pair<int, qint64>, int> m_refus; // of the database to store a request, by project and request
};
