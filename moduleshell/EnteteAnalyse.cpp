/*
 * Reads the profile for the header and, if its newest report is unfinished, that report's step and
 * progress.
 */
#include "moduleshell/EnteteAnalyse.h"

#include "projects/taches.h"

EnteteAnalyse EnteteAnalyse::lire(SourceRequetes &base, const IdsRapport &ids, Genre genre)
{
    EnteteAnalyse entete;
    entete.profil.Charger(base, ids);
    if (entete.profil.rapports.isEmpty() || entete.profil.rapports.first().etat == EtatRapport::FINI)
        return entete;
    // The progress belongs to the first report of the list, even when ids names another.
    const IdsRapport dernier{ids.projet, ids.profil, entete.profil.rapports.first().id};
    entete.etape = getEtapeRapport(base, dernier);
    // An unfinished report never counts as complete.
    entete.progression = std::min(99, ActionenCours_Progression(base, dernier, genre, entete.etape));
    return entete;
}
