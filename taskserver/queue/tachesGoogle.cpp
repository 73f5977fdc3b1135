#include "taskserver/queue/tachesGoogle.h"

#include "collection/google/console/TGestionRecuperationListeProfilGWT.h"
#include "projects/TGestionDernierRapport.h"
#include "projects/taches.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "resources/texts/screens/TextesPonctuation.h"
#include "taskserver/queue/nomsTaches.h"
#include "taskserver/queue/tachesServeur.h"

static bool aDesSitesAMesurer(SourceRequetes &base)
{
    return base.Open(SQL_backoffice::sites_a_mesurer).suivante();
}

void PlanifierTachesGoogle(SourceRequetes &base)
{
    const QDateTime maintenant = QDateTime::currentDateTime();
    for (const TacheServeur tache : {TACHE_GA, TACHE_GWT}) {
        Tache_MajEtape(base, tache, Etape::AT);
        const QDateTime prevue = Tache_DatePlanifiee(base, tache);
        if (tache == TACHE_GA && !aDesSitesAMesurer(base))
            Tache_PlanifierDate(base, tache, {});
        else if (!prevue.isValid())
            Tache_PlanifierDate(base, tache, maintenant);
        else if (prevue > Tache_ProchaineDate(base, tache, maintenant)) // by a version that ran on Mondays alone
            Tache_Replanifier(base, tache, maintenant);
    }
}

void Tache_FinaliserGA(SourceRequetes &base, bool reussi)
{
    const QDateTime maintenant = QDateTime::currentDateTime();
    Transaction t(base);
    Tache_Cloturer(t, TACHE_GA);
    t.ExecSQL(SQL_backoffice::retirer_executions_dues,
              projetEtProfil({PROJET_SERVEUR, TACHE_GA}).date("NOW", maintenant));
    if (aDesSitesAMesurer(t)) {
        if (reussi) {
            Tache_Replanifier(t, TACHE_GA, maintenant);
            DernierRapport_Ajouter(t, {PROJET_SERVEUR, TACHE_GA}, 0, "GGA", "GGA", maintenant, MAIL_AUCUN);
        } else {
            Tache_Reessayer(t, TACHE_GA, maintenant);
        }
    }
    t.valider();
}

QString TacheListeProfilGWT::preparer(Transaction &, const IdsRapport &, Genre)
{
    m_lancee = true;
    return Etape::ENCRS;
}

void TacheListeProfilGWT::relire()
{
    if (!m_lancee || getEtapeRapport(m_base, idsTacheServeur(TACHE_GWT)) != Etape::ENCRS)
        return;
    // A failure that came back at each try would ask Google every few seconds: the run is over all the same.
    try {
        const auto noter = [this](const QString &ligne) { journaliser(ligne); };
        TGestionRecuperationListeProfilGWT(m_base, proxy(), noter, m_reseau).executer();
    } catch (const Erreur &erreur) {
        journaliser(nomTacheServeur(TACHE_GWT) + TextesPonctuation::deuxPoints() + erreur.texte());
    }
    if (!doitCesser())
        FinListeProfilGWT();
}

void TacheListeProfilGWT::FinListeProfilGWT()
{
    Transaction t(m_base);
    Tache_Cloturer(t, TACHE_GWT);
    Tache_Replanifier(t, TACHE_GWT);
    t.valider();
    emit fini();
}
