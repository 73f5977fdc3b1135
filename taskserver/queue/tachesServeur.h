#pragma once

#include "runtime/database/SourceRequetes.h"

// The rows of the task server's own tasks: project -1, and one of these as profile.
enum TacheServeur { TACHE_SVA = -2, TACHE_SVM = -3, TACHE_RST = -4, TACHE_NTA = -5, TACHE_NTM = -6 };

// False when there was no such task.
bool Tache_Cloturer(SourceRequetes &base, int profil);
void Tache_MajEtape(SourceRequetes &base, int profil, const QString &etape);
bool Tache_EstPlanifiee(SourceRequetes &base, int profil);
// In place of what was planned; an invalid date plans nothing.
void Tache_PlanifierDate(SourceRequetes &base, int profil, const QDateTime &date);
