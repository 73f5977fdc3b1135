#include "taskserver/queue/consigner.h"

#include "platform/Erreur.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "resources/texts/screens/TextesTaches.h"
#include "taskserver/queue/nomsTaches.h"
#include "taskserver/queue/tachesServeur.h"

static QString nomEntier(SourceRequetes &base, const IdsRapport &ids)
{
    if (ids.projet == PROJET_SERVEUR)
        return nomTacheServeur(ids.profil);
    try {
        if (TZeltoQuery noms = base.Open(SQL_backoffice::noms_projet_et_analyse, projetEtProfil(ids)); noms.suivante())
            return remplir(TextesTaches::nom(), {{"PROJET", noms.texte("projet")}, {"ANALYSE", noms.texte("analyse")}});
    } catch (const Erreur &) {
        // The line counts more than its names.
    }
    return QString("%1 > %2").arg(ids.projet).arg(ids.profil);
}

void consigner(SourceRequetes &base, Travailleur &travailleur, const IdsRapport &ids, const QString &modele)
{
    if (ids.projet != PROJET_SERVEUR || ids.profil != TACHE_GWT) // the refresh of the account lists is nobody's task
        travailleur.journaliser(remplir(modele, {{"TACHE", nomEntier(base, ids)}}));
}
