#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// tache.pause
namespace Pause {
inline constexpr char NON[] = "N";
inline constexpr char UTILISATEUR[] = "O";
inline constexpr char CREDITS[] = "C"; // no query credit is left
inline constexpr char ARRET[] = "A";   // its workers let go, so that it can be closed or deleted
} // namespace Pause

// Queues a run of a profile, or a task of the server (project -1). False when it was not queued: the
// profile has a task already, is gone with its project, or its kind is unknown.
bool Rapport_InsererNouveau(SourceRequetes &base, const IdsRapport &ids, bool automatique,
                            const QDateTime &maintenant = QDateTime::currentDateTime());
// What was not fetched yet is given up, and the report can be closed.
void Rapport_Terminer(SourceRequetes &base, const IdsRapport &ids);
// Whether a run holds something that its report can show.
bool Rapport_ADuContenu(SourceRequetes &base, const IdsRapport &ids, Genre genre);

// Seconds. A run that has stood still for so long is another day's.
inline constexpr int ARRET_LONG = 12 * 3600;
// The run goes on after whatever has held it up, and has stored nothing since. A report tells on which day most of it
// was asked: it gets today's date when it holds nothing yet, and after a long standstill unless more than half of it
// was done before.
void Rapport_NoterReprise(SourceRequetes &base, const IdsRapport &ids,
                          const QDateTime &maintenant = QDateTime::currentDateTime());

// True while the profile has a task, waiting or running.
bool ProjetsProfils_TestSiPlanifie(SourceRequetes &base, const IdsRapport &ids);

// Progress of a task in percent. `progressionServeur` is what the task server knows of its own tasks.
int ActionenCours_Progression(SourceRequetes &base, const IdsRapport &ids, Genre genre, const QString &etape,
                              int progressionServeur = 0);

// The three parts of a backlink run: percent, and "(done/total)".
struct ProgressionNoto
{
    int pourcent[3] = {0, 0, 0};
    QString texte[3];
};
ProgressionNoto ActionenCours_ProgressionNoto(SourceRequetes &base, const IdsRapport &ids);

// Asks the task server for fresh Google Analytics data.
void ActionenCours_DemanderMaj(SourceRequetes &base, const QDateTime &maintenant = QDateTime::currentDateTime());

struct DernierRapport
{
    int id = -1;
    QString etat;
};
// In any state.
DernierRapport ProjetsProfils_LireDernierRapport(SourceRequetes &base, const IdsRapport &ids);

// Step of a running report, empty when there is none.
QString getEtapeRapport(SourceRequetes &base, const IdsRapport &ids);
