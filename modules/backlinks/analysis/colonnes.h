#pragma once

#include "modules/backlinks/TableauLiens.h"
#include "results/backlinks/TBacklink_Qualite.h"

// The three tables of the link analysis have the same columns: a name, the PageRank, then the eight measures.

constexpr int PremiereMesure = 2;
// None for the first two columns.
const MesureLiens *mesureDeColonne(int colonne);

using Qualite = std::shared_ptr<const TBacklink_Qualite>;
// A row for each site from `premier` on.
QList<TableauLiens::Colonne> colonnesSynthese(const RapportLiens::Ptr &rapport, const Qualite &qualite, ModeLiens mode,
                                              int premier);
// A row for each group.
QList<TableauLiens::Colonne> colonnesDetail(const RapportLiens::Ptr &rapport, const Qualite &qualite,
                                            const DemandeLiens &demande, const QList<GroupeLiens> &groupes);
