#pragma once

#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "querystores/enregistrements.h"
#include "runtime/database/SourceRequetes.h"

// The content of a report, for every program. Each loader replaces what the dataset held.

// Throws when the report is gone. Whoever sums up its rows asks this last: none are left of a report that a clean-up
// deletes meanwhile, and the sums would be zeros.
void exigerRapport(SourceRequetes &base, const IdsRapport &ids);

// Keywords, engines and sites.
void Charger_Rapport(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset);
// The positions found, into a dataset that holds the rest.
void ChargerPositions(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset);
// Of a backlink report: engines and sites.
void Charger_RapportNoto(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset);
// Of a competitor report: its sites carry the ids that they have among the leaders.
void Charger_RapportProfil(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset);

// The keyword groups that hold a keyword of the report; without a report, all of the project.
Tgroupe_ListeMC RecupererGroupesMC(SourceRequetes &base, const IdsRapport &ids);
