#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <QSet>

// By report and id: which sites ("url"), engines ("or") or keywords ("mc") each report of the profile has followed. Of
// others it knows nothing, so they have neither a rank nor a score of 0 there. `parmi`: only these, else all.
QSet<std::pair<int, int>> suivis(SourceRequetes &base, const IdsRapport &ids, const char *liste,
                                 const QList<qint64> &parmi = {});
