#pragma once

#include "runtime/database/SourceRequetes.h"

// Upkeep of the database after a backup or restore.

// Drops the copies that restores have left, but for the safety copy that carries number 1. Never throws.
// `entree` is a connection to another database than those, such as "postgres".
void SupprimerBasesBackup(SourceRequetes &entree);

// Gives the suite's role its rights on the suite's own databases, schemas, tables and sequences. Schemas and
// tables are those of the database that `entree` is connected to. Never throws; false when the role itself
// could not be set up.
bool AppliquerDroits(SourceRequetes &entree);
