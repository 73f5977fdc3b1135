#include "taskserver/entretienQuotidien.h"

#include "platform/Erreur.h"
#include "projects/TGestionnaireParams.h"
#include "projects/constantes.h"
#include "querystores/SQL_backoffice.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "taskserver/VeilleBase.h"

static const int JOURS_COPIE = 5; // that long the safety copy of a restore is kept

void entretienQuotidien(TGestionZeltoConnction &base, const QDateTime &maintenant)
{
    const auto etape = [](int numero, const std::function<void()> &action) {
        try {
            action();
        } catch (const Erreur &erreur) {
            writeLog(QString("entretienQuotidien -> Except %1 : %2").arg(numero).arg(erreur.texte()));
        }
    };
    etape(1, [&] { base.ExecSQL(SQL_backoffice::supprimer_vieilles_requetes); });
    etape(2, [&] { base.ExecSQL(SQL_backoffice::supprimer_restes_projets); });
    etape(3, [&] {
        const QDateTime restauration = LireDateParamRapport(base, "sauv_derniere_restauration", PROJET_SERVEUR, -4, -4);
        if (restauration.isValid() && restauration.addDays(JOURS_COPIE) < maintenant)
            base.ExecSQL(SQL_backoffice::supprimer_base, Valeurs().texte("NOM_BASE", base.params().base + "_backup_1"));
    });
    etape(4, [&] {
        TZeltoQuery actives = base.Open(SQL_backoffice::compter_taches_actives);
        if (actives.suivante() && actives.entier(0) == 0)
            relancerServeurPerime();
    });
}
