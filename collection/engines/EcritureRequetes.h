#pragma once

#include "collection/engines/RequeteMoteur.h"
#include "runtime/database/SourceRequetes.h"

// Where every request that was taken ends: it is written with its results, or it waits again. Either frees its place.
class EcritureRequetes
{
public:
    // A report whose results the database refused takes no request for `repit` milliseconds.
    EcritureRequetes(SourceRequetes &base, int repit) : m_base(base), m_repit(repit) {}

    // It has its state, and is written with the others by ecrire().
    void ajouter(RequeteMoteur &&requete) { m_finies.push_back(std::move(requete)); }
    // Never throws: what can't be written waits again.
    void ecrire();

    // It waits again, once ecrireRendues() has told the database.
    void rendre(const RequeteMoteur &requete);
    void ecrireRendues(RapportMoteurs &rapport);

private:
    void ecrire(std::list<RequeteMoteur> &requetes);
    void ecrireResultats(const std::list<RequeteMoteur> &requetes);

    SourceRequetes &m_base;
    const std::chrono::milliseconds m_repit;
    std::list<RequeteMoteur> m_finies;
    QHash<std::pair<int, qint64>, int> m_refus; // of the database to store a request, by project and request
};
