#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// Country in which the credit service asks an engine of the profile; idOR -1: all of them.
void VJX_SetPays(SourceRequetes &base, const IdsRapport &ids, int idOR, const QString &pays);
// Credits that one run needs.
int VJX_NbNecessaires(SourceRequetes &base, const IdsRapport &ids);
// Whether the profile's requests use credits, and from which place Google is asked (empty: no place).
void VJX_ActiverAnalyse(SourceRequetes &base, const IdsRapport &ids, const QString &lieu, bool actif);

struct TProjetInfoVJX
{
    QString id; // "prj" and the project's id
    QString nom;
    int nbProgrammes = 0;
};
struct ProjetsProgrammes
{
    int total = 0;
    QList<TProjetInfoVJX> projets = {};
};
// Credits that the planned runs of each project need until the end of the period.
ProjetsProgrammes VJX_ProjetsProgrammes(SourceRequetes &base, const QDateTime &finPeriode);
