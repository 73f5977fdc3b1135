#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// Keeps the profile's row until the end of the transaction, so that two programs never write one profile
// at the same time. Returns its kind; throws when the profile is gone.
Genre verrouillerProfil(Transaction &transaction, const IdsRapport &ids);
