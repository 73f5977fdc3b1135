#pragma once

#include "displaykit/tables/ColonneTableau.h"
#include "results/backlinks/TBacklink_Qualite.h"
#include "results/backlinks/UBacklink.h"

// The three tables of the link analysis have the same columns: a name, the PageRank, then the eight measures, each with
// its id as the column's key.

using Qualite = std::shared_ptr<const TBacklink_Qualite>;
// A row for each site from `premier` on.
QList<ColonneTableau> colonnesSynthese(const RapportLiens::Ptr &rapport, const Qualite &qualite, ModeLiens mode,
                                       int premier);
// A row for each group.
QList<ColonneTableau> colonnesDetail(const RapportLiens::Ptr &rapport, const Qualite &qualite,
                                     const DemandeLiens &demande, const QList<GroupeLiens> &groupes);
