#pragma once

#include "maintenance/SuiviTravail.h"
#include "runtime/database/SourceRequetes.h"

// Makes a new project from an exported one and returns its id; one transaction, or the caller's. Its name takes
// "_backup_" as a copy, or when it is taken.
int importerProjet(SourceRequetes &base, const QString &fichier, bool commeCopie, SuiviTravail &avancement);
