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
QDateTime Tache_DatePlanifiee(SourceRequetes &base, int profil); // invalid: it isn't planned
// In place of what was planned; an invalid date plans nothing.
void Tache_PlanifierDate(SourceRequetes &base, int profil, const QDateTime &date);
// The next date after that moment by the task's own schedule; invalid when it is switched off.
QDateTime Tache_ProchaineDate(SourceRequetes &base, int profil, const QDateTime &maintenant);
void Tache_Replanifier(SourceRequetes &base, int profil, const QDateTime &maintenant = QDateTime::currentDateTime());
inline constexpr int SECONDES_ENTRE_ESSAIS = 3600;
void Tache_Reessayer(SourceRequetes &base, int profil, const QDateTime &maintenant); // after a failure
// After the start and after each jump of the clock: whatever waits for its next try wakes, and what a clock that was
// ahead has planned too far comes back. A clean-up that is long past waits a day, for the clock may be wrong now.
void Taches_Corriger(SourceRequetes &base, bool horlogeAvancait,
                     const QDateTime &maintenant = QDateTime::currentDateTime());
