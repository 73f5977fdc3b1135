#include "workbench/project/actionsProfil.h"

#include "workbench/analyses/actionsAnalyse.h"
#include "workbench/maintenance/actionsEntretien.h"
#include "workbench/project/ConsultationAnalyse.h"
#include "workbench/project/TTabOnglet.h"
#include "workbench/window/TFormProjet.h"

static void ouvrir(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    fenetre.analyses->consulter(ids.profil);
}

// Its module ends with it.
static void fermer(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    fenetre.TabOnglet->FermerOnglet(ids.profil, ids.profil == fenetre.profilCourant());
}

static void executer(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    executerAnalyse(fenetre, ids);
}

static void parametrer(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    parametrerAnalyse(fenetre, ids);
}

static void planifier(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    planifierAnalyse(fenetre, ids);
}

static void supprimer(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    supprimerAnalyse(fenetre, ids);
}

static void nettoyer(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    supprimerReleves(fenetre, ids);
}

static const ActionDuProfil ACTIONS[] = {
    {ACTION_SUPPRIMER_RELEVES, nettoyer},
    {ACTION_EXECUTER, executer},
    {ACTION_PARAMETRER, parametrer},
    {ACTION_PLANIFIER, planifier},
    {ACTION_SUPPRIMER, supprimer},
    {ACTION_OUVRIR, ouvrir},
    {ACTION_FERMER, fermer},
};

const ActionDuProfil *actionDuProfil(int action)
{
    for (const ActionDuProfil &ligne : ACTIONS)
        if (ligne.action == action)
            return &ligne;
    return nullptr;
}
