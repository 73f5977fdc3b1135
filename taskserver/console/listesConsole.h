#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// What the console's commands walk through, by rising id. A list that can't be read throws.

struct TProjetConsole
{
    int id;
    QString nom;
};
struct TAnalyseConsole
{
    IdsRapport ids;
    QString nom;
};
struct TRapportConsole
{
    IdsRapport ids;
    Genre genre;
};

namespace TGestionnaireProjetConsole {
QList<TProjetConsole> ChargerAvecExemple(SourceRequetes &base);
// These two leave out the example project. The second gives one project, or throws.
QList<TProjetConsole> Charger(SourceRequetes &base);
QList<TProjetConsole> Charger(SourceRequetes &base, int idProjet);
} // namespace TGestionnaireProjetConsole

namespace TGestionnaireAnalyseConsole {
QList<TAnalyseConsole> Charger(SourceRequetes &base, int idProjet);
}

// Finished reports.
namespace TGestionnaireRapportConsole {
QList<TRapportConsole> ChargerParMois(SourceRequetes &base, int idProjet, int mois);   // older than that
QList<TRapportConsole> ChargerParJours(SourceRequetes &base, int idProjet, int jours); // newer than that
} // namespace TGestionnaireRapportConsole

bool RapportAvecPositions(SourceRequetes &base, const IdsRapport &ids);
