#pragma once

#include "maintenance/SuiviTravail.h"
#include "runtime/database/SourceRequetes.h"

// Gives back to the disk what deleted rows have left: writes each table anew that is more than half empty, one after
// the other, where the disk has room for it. One that a run or a backup needs is left for the next time.
void compacterTables(SourceRequetes &base, SuiviTravail &avancement);
