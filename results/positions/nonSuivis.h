#pragma once

#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

#include <QSet>

// By report and id: which of these sites ("url"), engines ("or") or keywords ("mc") each of these reports has left out.
// Of those it knows nothing, so they have neither a rank nor a score of 0 there.
QSet<std::pair<int, int>> nonSuivis(SourceRequetes &base, int idProjet, const char *liste,
                                    const QList<qint64> &rapports, const QList<qint64> &parmi);
QSet<std::pair<int, int>> sitesNonSuivis(SourceRequetes &base, const TdatasetOR &dataset,
                                         const QList<qint64> &rapports);
