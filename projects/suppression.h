#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// Deletions for the dashboard and the clean-ups. Each is one transaction: what can't be emptied is logged and stays,
// but when the row of the report or analysis itself can't go, nothing does. False tells that something stayed.

// With its delivery: a client never gets a report that is gone.
bool OptionsProjet_SupprimerRapport(SourceRequetes &base, const IdsRapport &ids);
// With its reports, its planned runs and the schema of a site audit. An analysis that is gone already is no error.
void OptionsProjet_SupprimerAnalyse(SourceRequetes &base, const IdsRapport &ids);
// All that a site audit has found; its settings and the filters of its sitemap stay. Waits for those who read it.
void ViderCrawl(SourceRequetes &base, const IdsRapport &ids);
// Rows that belong to no report any more.
bool OptionsProjet_NettoyerTables(SourceRequetes &base, int idProjet);

// Removes a run with its task and all that was collected for it, or nothing: the run can then go on. The task server
// tells the workbench afterwards (message 05).
void Rapport_Supprimer(SourceRequetes &base, const IdsRapport &ids);
