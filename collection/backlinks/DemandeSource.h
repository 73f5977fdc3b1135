#pragma once

#include "collection/backlinks/ReglagesLiens.h"
#include "collection/backlinks/SourceLiens.h"

// One request to a source with its further attempts, on a thread of its own.
class DemandeSource
{
public:
    struct Issue
    {
        enum Etat {
            AReprendre, // interrupted, or the database was away
            SansReseau, // the source isn't to blame
            Annonces,
            SansCompte,
            Echec,
            EchecDuCompte, // the source's other requests would fail too
        } etat = AReprendre;
        LiensAnnonces liens{0, {}};
        QString raison;
    };

    // `aLaFin` is called on the thread, once finie() is true.
    DemandeSource(SourceLiens &source, SourceRequetes &base, const QString &site, const Travailleur &travailleur,
                  const ReglagesLiens &reglages, std::function<void()> aLaFin);
    ~DemandeSource() { interrompre(); }

    // Waits for the thread's end. An answer that had come stays.
    void interrompre();
    bool finie() const { return m_finie; }
    const Issue &issue() const { return m_issue; } // once it is over

private:
    Issue m_issue;
    std::atomic<bool> m_finie = false;
    std::unique_ptr<QThread> m_fil;
};
