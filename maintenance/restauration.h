#pragma once

#include "maintenance/SuiviTravail.h"
#include "runtime/database/TGestionZeltoConnction.h"

// Both replace the database of `serveur`, which need not be usable, and end its sessions. At any moment it is wholly
// the former one or wholly the new one; the former one becomes the safety copy. What was due or under way in the new
// one is neither asked nor delivered any more: the notices name these analyses, a line each.

void restaurerBase(const TGestionZeltoConnction &serveur, const QString &fichier, SuiviTravail &avancement);
void revenirALaCopie(const TGestionZeltoConnction &serveur, SuiviTravail &avancement);

// Whether one was cut off (a crash, a power cut) and left its unfinished database, until SupprimerBasesBackup drops it.
// Never throws.
bool restaurationInterrompue(const TGestionZeltoConnction &serveur);
