#include "taskserver/queue/echeance.h"

#include "collection/Travailleur.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "runtime/dateHeure.h"

std::optional<ExecutionPrecedente> ExecutionPrecedente::lire(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery tache = base.Open(SQL_backoffice::tache_du_profil, projetEtProfil(ids));
    if (!tache.suivante())
        return {};
    ExecutionPrecedente p{.ids = idsDeLaTache(tache),
                          .genre = TypeRapportVersIndex(tache.texte("type")),
                          .etape = tache.texte("etape"),
                          .pause = tache.texte("pause"),
                          .debut = tache.date("datedepart"),
                          .arret = tache.date("arret"),
                          .suivie = tache.booleen("suivie")};
    for (QDateTime *date : {&p.debut, &p.arret})
        if (date->isValid())
            *date = heureMurale(*date);
    p.contenu = ids.projet != PROJET_SERVEUR && Rapport_ADuContenu(base, p.ids, p.genre);
    return p;
}

Echeance deciderEcheance(const ExecutionPrecedente &p, const QDateTime &maintenant)
{
    if (p.ids.projet == PROJET_SERVEUR)
        return p.etape == Etape::ST ? Echeance::Reprendre : Echeance::Omettre;
    if (p.pause == Pause::UTILISATEUR)
        return Echeance::Transmettre;
    if (p.etape == Etape::FI && !p.suivie) { // a full disk may keep it from being closed for long
        const bool ancienne = p.debut.isValid() && p.debut.secsTo(heureMurale(maintenant)) >= ARRET_LONG;
        return ancienne ? Echeance::Suivre : Echeance::Transmettre;
    }
    const bool arretee = p.sansPlace() || (p.arret.isValid() && p.arret.secsTo(maintenant) >= ARRET_LONG);
    if (p.suivie || p.etape == Etape::AT || !arretee)
        return Echeance::Transmettre;
    return p.contenu ? Echeance::Clore : Echeance::Retirer;
}
