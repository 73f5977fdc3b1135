#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// Name of a profile, or of one of the task server's own tasks (project -1).
QString nomTache(SourceRequetes &base, const IdsRapport &ids);
// Empty for an unknown one.
QString nomTacheServeur(int profil);
