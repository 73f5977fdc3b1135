#include "workbench/actionsProfil.h"

#include "workbench/ConsultationAnalyse.h"
#include "workbench/TFormProjet.h"
#include "workbench/TTabOnglet.h"

static void ouvrir(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    fenetre.analyses->consulter(ids.profil);
}

// Its module ends with it.
static void fermer(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    fenetre.TabOnglet->FermerOnglet(ids.profil, ids.profil == fenetre.profilCourant());
}

static const ActionDuProfil ACTIONS[] = {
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
