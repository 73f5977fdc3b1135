#pragma once

#include "maintenance/Resume.h"
#include "maintenance/SuiviTravail.h"
#include "runtime/database/SourceRequetes.h"

// Makes a new project from an exported one and returns its id; one transaction, or the caller's. Its name takes
// "_backup_" as a copy, or when it is taken. Of a project that is still here it has no schedules.
int importerProjet(SourceRequetes &base, const QString &fichier, bool commeCopie, SuiviTravail &avancement);

// The archived project is still here and active: a copy with its schedules would send each report to the client twice.
bool projetEncoreActif(SourceRequetes &base, const ProjetArchive &projet);
