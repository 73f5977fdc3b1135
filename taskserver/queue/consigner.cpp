#include "taskserver/queue/consigner.h"

#include "platform/Erreur.h"
#include "platform/Textes.h"
#include "taskserver/queue/nomsTaches.h"
#include "taskserver/queue/tachesServeur.h"

static QString nomOuNumero(SourceRequetes &base, const IdsRapport &ids)
{
    try {
        if (const QString nom = nomTache(base, ids); !nom.isEmpty())
            return nom;
    } catch (const Erreur &) {
        // The line counts more than its names.
    }
    return QString("%1 > %2").arg(ids.projet).arg(ids.profil);
}

void consigner(SourceRequetes &base, Travailleur &travailleur, const IdsRapport &ids, const QString &modele)
{
    if (ids.projet != PROJET_SERVEUR || ids.profil != TACHE_GWT) // the refresh of the account lists is nobody's task
        travailleur.journaliser(remplir(modele, {{"TACHE", nomOuNumero(base, ids)}}));
}
