#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <QDateTime>

// Query credits that planned runs need until then, and what the runs under way still have to ask.
int VJX_CompterProgrammes(SourceRequetes &base, const QDateTime &finPeriode);
