#include "taskserver/queue/horloge.h"

#include "projects/TGestionnaireParams.h"
#include "projects/planification.h"
#include "querystores/SQL_backoffice.h"
#include "taskserver/queue/tachesServeur.h"

static const char PARAM_DERNIER_MOMENT[] = "dernier_moment";

QDateTime Horloge_DernierMoment(SourceRequetes &base)
{
    return QDateTime::fromString(TGestionnaireParams(base).GetParam(PARAM_DERNIER_MOMENT), Qt::ISODate);
}

void Horloge_Noter(SourceRequetes &base, const QDateTime &maintenant)
{
    TGestionnaireParams(base).SetParam(PARAM_DERNIER_MOMENT, maintenant.toUTC().toString(Qt::ISODate), true);
}

void Horloge_Suivre(SourceRequetes &base, const QDateTime &vu, const QDateTime &maintenant)
{
    const bool avancait = vu.isValid() && vu > maintenant;
    // A clock that is ahead now is known before it plans anything; one that was, until all of it is put right.
    if (!avancait) {
        Transaction t(base);
        if (vu.isValid())
            t.ExecSQL(SQL_backoffice::noter_arret_machine, Valeurs().date("DEPUIS", vu.toUTC()));
        Horloge_Noter(t, maintenant);
        t.valider();
    }
    Planification_Corriger(base, avancait, maintenant);
    Taches_Corriger(base, avancait, maintenant);
    if (avancait)
        Horloge_Noter(base, maintenant);
}
