#include "taskserver/queue/tachesServeur.h"

#include "projects/planification.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"

static Valeurs tache(int profil)
{
    return Valeurs().entier("IDP", PROJET_SERVEUR).entier("IDA", profil);
}

bool Tache_Cloturer(SourceRequetes &base, int profil)
{
    return base.ExecSQL(SQL_backoffice::cloturer_tache,
                        Valeurs().entier("IDPROJET", PROJET_SERVEUR).entier("IDRAPPORT", profil)) > 0;
}

void Tache_MajEtape(SourceRequetes &base, int profil, const QString &etape)
{
    base.ExecSQL(SQL_backoffice::ecrire_etape_tache, tache(profil).texte("ETAP", etape));
}

bool Tache_EstPlanifiee(SourceRequetes &base, int profil)
{
    return base.Open(SQL_backoffice::tache_planifiee, Valeurs().entier("IDPROFIL", profil)).suivante();
}

void Tache_PlanifierDate(SourceRequetes &base, int profil, const QDateTime &date)
{
    Transaction t(base);
    t.ExecSQL(SQL_backoffice::deplanifier_tache, tache(profil));
    if (date.isValid())
        t.ExecSQL(SQL_backoffice::planifier_tache,
                  projetEtProfil({PROJET_SERVEUR, profil}).date("DATE", date).texte("TYPE", codeTacheServeur(profil)));
    t.valider();
}

QDateTime prochaineDate(const QString &programmation)
{
    const QDateTime apres = QDateTime::currentDateTime().addSecs(60); // not once more in the same minute
    return Planification_CalculNextRapp(programmation, apres, apres);
}
