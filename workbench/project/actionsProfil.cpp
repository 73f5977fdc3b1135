#include "workbench/project/actionsProfil.h"

#include "workbench/analyses/actionsAnalyse.h"
#include "workbench/maintenance/actionsEntretien.h"
#include "workbench/project/ConsultationAnalyse.h"
#include "workbench/project/TTabOnglet.h"
#include "workbench/window/TFormProjet.h"

void faireActionProfil(TFormProjet &fenetre, const IdsRapport &ids, ActionProfil action)
{
    switch (action) {
    case ACTION_EXECUTER:
        return executerAnalyse(fenetre, ids);
    case ACTION_PARAMETRER:
        return parametrerAnalyse(fenetre, ids);
    case ACTION_PLANIFIER:
        return planifierAnalyse(fenetre, ids);
    case ACTION_SUPPRIMER:
        return supprimerAnalyse(fenetre, ids);
    case ACTION_OUVRIR:
        return fenetre.analyses->consulter(ids.profil);
    case ACTION_FERMER: // its module ends with it
        if (fenetre.analyses->peutFermer({ids.profil}))
            fenetre.TabOnglet->FermerOnglet(ids.profil, ids.profil == fenetre.profilCourant());
        return;
    case ACTION_SUPPRIMER_RELEVES:
        return supprimerReleves(fenetre, ids);
    }
}
