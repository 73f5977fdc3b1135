#pragma once

#include "projects/ProjetsProfils.h"

// The names of the backlink analyses that nobody names a linking page for: no ticked service has its key, and no Search
// Console account knows the project's site.
QStringList analysesSansSource(SourceRequetes &base, int idProjet, const QList<TProjetProfil> &profils);
