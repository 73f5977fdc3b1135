#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// The rows of the task server's own tasks: project -1, and one of these as profile.
enum TacheServeur {
    TACHE_GA = -1,
    TACHE_SVA = -2,
    TACHE_SVM = -3,
    TACHE_RST = -4,
    TACHE_NTA = -5,
    TACHE_NTM = -6,
    TACHE_GWT = -9
};

// Once it has started, the profile stands for its report too.
inline IdsRapport idsTacheServeur(int profil)
{
    return {PROJET_SERVEUR, profil, profil};
}

// GA and GWT are neither stopped nor paused: they run to their end.
inline bool estTacheGoogle(const IdsRapport &ids)
{
    return ids.projet == PROJET_SERVEUR && (ids.profil == TACHE_GA || ids.profil == TACHE_GWT);
}

// False when there was no such task.
bool Tache_Cloturer(SourceRequetes &base, int profil);
void Tache_MajEtape(SourceRequetes &base, int profil, const QString &etape);
bool Tache_EstPlanifiee(SourceRequetes &base, int profil);
// In place of what was planned; an invalid date plans nothing.
void Tache_PlanifierDate(SourceRequetes &base, int profil, const QDateTime &date);
// The next date of a schedule string, for a task that has just run.
QDateTime prochaineDate(const QString &programmation);
