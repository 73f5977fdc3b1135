#pragma once

#include "maintenance/Resume.h"
#include "maintenance/SuiviTravail.h"
#include "runtime/database/SourceRequetes.h"

// Makes a new project from an exported one and returns its id; one transaction, or the caller's. Its name takes
// "_backup_" as a copy, or when it is taken. Of a project that is still here it has no schedules; `avancement`
// then has a notice for the user, as of models that didn't come along.
int importerProjet(SourceRequetes &base, const QString &fichier, bool commeCopie, SuiviTravail &avancement);
