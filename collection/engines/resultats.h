#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// Just before a report is closed, in the same transaction: turns the texts that a competitor, index or backlink run
// gathered into rows with ids. Other kinds need nothing. As many statements for 100,000 results as for 100.
void convertirResultats(SourceRequetes &base, const IdsRapport &ids, Genre genre);
