#pragma once

#include "runtime/database/SourceRequetes.h"

struct TOPUneURL
{
    int id = -1;
    QString nomDomaine;
};

// The sites of a project, and which one is its own.
class TGestionOptionProjet
{
public:
    TGestionOptionProjet() = default;
    TGestionOptionProjet(SourceRequetes &base, int idProjet) { Charger(base, idProjet); }
    void Charger(SourceRequetes &base, int idProjet);
    // Stored at once.
    void SetProprietaire(SourceRequetes &base, int idUrl);

    int idProjet() const { return m_idProjet; }
    const QList<TOPUneURL> &urls() const { return m_urls; }
    int proprietaire() const { return m_proprietaire; } // -1: none

private:
    int m_idProjet = -1;
    QList<TOPUneURL> m_urls;
    int m_proprietaire = -1;
};
