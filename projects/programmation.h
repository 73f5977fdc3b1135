#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// Stores the schedule string of a profile (planification.h) and plans its runs. After a run, a schedule
// for one time is over if its date has come.
void ProjetsProfils_SetProgrammation(SourceRequetes &base, const IdsRapport &ids, const QString &programmation,
                                     bool apresExecution = false,
                                     const QDateTime &maintenant = QDateTime::currentDateTime());
void ProjetsProfils_Replanifier(SourceRequetes &base, const IdsRapport &ids, bool apresExecution,
                                const QDateTime &maintenant = QDateTime::currentDateTime());

// Writes the profile's next run and its planned runs of the next six months.
void VJX_CalculerProgrammes(SourceRequetes &base, const IdsRapport &ids,
                            const QDateTime &maintenant = QDateTime::currentDateTime());
