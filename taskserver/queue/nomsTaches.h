#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// "Project > analysis", or one of the task server's own tasks (project -1). Empty when it is gone.
QString nomTache(SourceRequetes &base, const IdsRapport &ids);
// Empty for an unknown one.
QString nomTacheServeur(int profil);
