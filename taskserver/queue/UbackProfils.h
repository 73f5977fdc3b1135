#pragma once

#include "projects/TGestionDernierRapport.h"
#include "projects/taches.h"
#include "runtime/database/SourceRequetes.h"

#include <QDateTime>

#include <optional>

// What happens to a running report. The worker that collects it is stopped before and woken after by the caller.

// False when it was paused already, or is gone.
bool Rapport_MettreEnPause(SourceRequetes &base, const IdsRapport &ids, const char *pause = Pause::UTILISATEUR,
                           const QDateTime &maintenant = QDateTime::currentDateTime());
// Only the relay knows whether there are credits: without any it pauses the report again.
void Rapport_ReprendreApresPause(SourceRequetes &base, const IdsRapport &ids,
                                 const QDateTime &maintenant = QDateTime::currentDateTime());
// After an incident; an automatic restart goes on counting them. False when the task is in none.
bool Rapport_Relancer(SourceRequetes &base, const IdsRapport &ids, bool automatique = false,
                      const QDateTime &maintenant = QDateTime::currentDateTime());

struct RapportFerme
{
    IdsRapport ids;
    Genre genre = Genre::POS;
    bool aEnvoyer = false; // by mail or FTP
    bool suivi = false;    // a due run of the analysis waited for it, and is in the queue now
};
// Closes a report whose data are collected: all of it or nothing. No value when its task is gone already.
std::optional<RapportFerme> Rapport_Finaliser(SourceRequetes &base, const IdsRapport &ids,
                                              const QDateTime &maintenant = QDateTime::currentDateTime());

// How the analysis's newest report compares to the one before, from -3 to 3. It is VARIATION_INCONNUE for a first
// report, where search volumes begin to weigh, and when requests of either have failed: what wasn't collected is
// neither lost nor won back.
int CalculerVariationProfil(SourceRequetes &base, const IdsRapport &ids);
int classeVariation(double nouveau, double precedent);
