#include "taskserver/suivreGoogle.h"

#include "collection/google/analytics/TGAauto.h"
#include "projects/taches.h"
#include "resources/texts/screens/TextesTaches.h"
#include "taskserver/TBack_action.h"
#include "taskserver/TFormback.h"
#include "taskserver/queue/consigner.h"
#include "taskserver/queue/tachesGoogle.h"
#include "taskserver/queue/tachesServeur.h"

// `etat` is what the tray announces; without one it says nothing.
static void annoncerFin(TFormback &b, TBack_action &actions, Travailleur &travailleur, TacheServeur tache, bool reussie,
                        std::optional<int> etat)
{
    // On the thread of the queue, so that the end of a short run never comes before its start.
    actions.executer([=, &b, &actions, &travailleur, ids = idsTacheServeur(tache)](SourceRequetes &base) {
        consigner(base, travailleur, ids, reussie ? TextesTaches::terminee() : TextesTaches::enIncident());
        if (etat)
            b.alertes.SignalerEtat(ids, *etat);
        b.alertes.RetirerTache(ids);
        b.hub.sendFinAnalyse(ids);
        actions.lancerFile();
    });
}

void suivreGoogle(TFormback &b, TBack_action &actions, TGAauto &analytics, TacheListeProfilGWT &listes)
{
    QObject::connect(&analytics, &TGAauto::fini, &actions,
                     [&b, &actions, &analytics, enEchec = false](bool reussi, int sites) mutable {
                         std::optional<int> etat;
                         if (reussi && sites > 0)
                             etat = TGestionMessageAlerteKRV::FINIE;
                         else if (!reussi && !enEchec) // not every hour
                             etat = TGestionMessageAlerteKRV::INCIDENT;
                         enEchec = !reussi;
                         annoncerFin(b, actions, analytics, TACHE_GA, reussi, etat);
                     });
    QObject::connect(&listes, &TacheListeProfilGWT::fini, &actions,
                     [&b, &actions, &listes] { annoncerFin(b, actions, listes, TACHE_GWT, true, {}); });
    b.DemandeListeProfilGWT = [&actions] {
        actions.executer([](SourceRequetes &base) { Rapport_InsererNouveau(base, idsTacheServeur(TACHE_GWT), false); });
        actions.lancerFile();
    };
    actions.executer(PlanifierTachesGoogle);
}
