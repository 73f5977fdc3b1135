#pragma once

#include "runtime/SourceRequetes.h"

// Whether a report has something to show. An audit always has.
bool RapportAvecLignes(SourceRequetes &base, qint64 idProjet, qint64 idRapport);
