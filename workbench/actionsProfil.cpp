#include "workbench/actionsProfil.h"

#include "workbench/TFormProjet.h"
#include "workbench/TTabOnglet.h"

static void ouvrir(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    fenetre.TabOnglet->SelectionnerOnglet(ids.profil);
    if (ids.profil == TTabOnglet::TABLEAU_DE_BORD)
        fenetre.MontrerContenu(TFormProjet::TABLEAU_DE_BORD);
}

static void fermer(TFormProjet &fenetre, const IdsRapport &ids, const QString &)
{
    fenetre.TabOnglet->FermerOnglet(ids.profil, true);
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
