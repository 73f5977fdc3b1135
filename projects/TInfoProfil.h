#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

struct TUnRapport
{
    int id = -1;
    QDateTime date;
    int profondeur = 0;
    QString etat; // EtatRapport

    QString LibelleDate() const { return date.toString("dd/MM/yyyy HH:mm:ss"); }
};

// A profile with its reports in every state, newest first.
class TInfoProfil
{
public:
    TInfoProfil() = default;
    TInfoProfil(SourceRequetes &base, const IdsRapport &ids) { Charger(base, ids); }

    void Charger(SourceRequetes &base, const IdsRapport &ids);

    IdsRapport ids;
    QString nom;
    QDateTime prochain, modification;
    int profondeur = 0;
    QList<TUnRapport> rapports;
};
