#pragma once

#include "collection/Travailleur.h"

// Writes into the task log what happens to a task, by its project and analysis. `modele` is a text with [*TACHE*]; the
// line stands among those of the task's worker.
void consigner(SourceRequetes &base, Travailleur &travailleur, const IdsRapport &ids, const QString &modele);
