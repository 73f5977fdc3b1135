#include "taskserver/TFormback.h"

#include "platform/Erreur.h"
#include "querystores/entretien.h"
#include "querystores/ouvrirBase.h"
#include "taskserver/demarrerTaches.h"

static void attendreConnexion(SourceRequetes &base)
{
    for (int essai = 1;; ++essai) {
        try {
            base.Open({"UBack_init", 1, "SELECT 1"});
            return;
        } catch (const Erreur &) {
            if (essai == 10 || QThread::currentThread()->isInterruptionRequested())
                throw;
        }
        QThread::sleep(2);
    }
}

static void supprimerCopies(const TGestionZeltoConnction &base)
{
    ConnexionPrivee entree(base, "postgres");
    SupprimerBasesBackup(entree);
}

// The start of the task server, in this order. What fails stops the start; the next workbench that connects runs it
// again from the first step on a worker. From "parameters" on, every step may use `b.base` and `b.params`.
QList<EtapeDemarrage> etapesDemarrage(TFormback &b)
{
    const auto PRINCIPAL = EtapeDemarrage::PRINCIPAL, TRAVAIL = EtapeDemarrage::TRAVAIL;
    struct Ouverture
    {
        std::shared_ptr<TGestionZeltoConnction> base;
        std::shared_ptr<TGestionnaireParams> params;
    };
    const auto o = std::make_shared<Ouverture>();
    const auto moteurs = std::make_shared<std::shared_ptr<const DescriptionsMoteurs>>();
    return {
        // text shown, thread, name, what it does, text shown when it fails
        {25, PRINCIPAL, "hub", [&b] { b.hub.ecouter(); }},
        {25, PRINCIPAL, "proxy", [&b] { b.ChargerParametresProxy(); }},
        {25, PRINCIPAL, "tray", [&b] { b.zone.montrer(); }},

        {0, TRAVAIL, "database server", [o] { o->base = demarrerBase(); }, 1},
        {0, TRAVAIL, "connection", [o] { attendreConnexion(*o->base); }, 2},
        {0, TRAVAIL, "copies left by restores", [o] { supprimerCopies(*o->base); }},

        {5, TRAVAIL, "common schema", [o] { preparerSchemaCommun(*o->base); }},
        {5, TRAVAIL, "reading parameters", [o] { o->params = std::make_shared<TGestionnaireParams>(*o->base); }},
        {5, PRINCIPAL, "parameters",
         [&b, o] {
             b.base = o->base;
             b.params = o->params;
             b.zone.lireNotifications();
         }},

        {6, TRAVAIL, "search engines", [&b, moteurs] { *moteurs = lireMoteurs(b); }},
        {6, PRINCIPAL, "tasks", [&b, moteurs] { demarrerTaches(b, *moteurs); }},

        {EtapeDemarrage::PRET, PRINCIPAL, "timers", [&b] { b.lancerHorloges(); }},
    };
}
