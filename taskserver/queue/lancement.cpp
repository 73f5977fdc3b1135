#include "taskserver/queue/lancement.h"

#include "projects/planification.h"
#include "projects/taches.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "querystores/SQL_vjx.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "runtime/TGestionnaireLogKRVV4.h"

static const int TACHES_MAX = 10;

static std::optional<TacheLancee> lancer(SourceRequetes &base, Travailleur &travailleur, IdsRapport ids, Genre genre,
                                         const QDateTime &maintenant)
{
    Transaction t(base);
    const auto avancer = [&](const QString &etape) {
        return t.ExecSQL(SQL_backoffice::ecrire_rapport_et_etape,
                         projetEtProfil(ids).entier("IDRAPPORT", ids.rapport).texte("ETAPE", etape));
    };
    if (ids.projet == PROJET_SERVEUR) {
        ids.rapport = ids.profil;
    } else {
        TZeltoQuery rapport = t.Open(SQL_backoffice::creer_rapport, projetEtProfil(ids).date("NOW", maintenant));
        if (!rapport.suivante())
            throw Erreur(TextesErreurs::analyseDisparue());
        ids.rapport = int(rapport.entier("id"));
        t.ExecSQL(SQL_backoffice::copier_listes_du_profil, projetEtProfil(ids).entier("IDRAPPORT", ids.rapport));
    }
    if (!avancer(Etape::AT)) // deleted or paused meanwhile
        return {};
    const QString etape = travailleur.preparer(t, ids, genre);
    avancer(etape);
    t.ExecSQL(SQL_backoffice::marquer_depart, projetEtProfil(ids).date("NOW", maintenant));
    t.valider();
    return TacheLancee{ids, etape};
}

QList<TacheLancee> LancerTachesEnAttente(SourceRequetes &base, const TableTravailleurs &travailleurs,
                                         const QDateTime &maintenant)
{
    QList<TacheLancee> lancees;
    for (TZeltoQuery tache = base.Open(SQL_backoffice::taches_a_lancer); tache.suivante();) {
        const IdsRapport ids{int(tache.entier("idpr")), int(tache.entier("idpro"))};
        const QString type = tache.texte("type");
        Travailleur *const travailleur = travailleurs.value(type);
        if (!travailleur)
            continue;
        try {
            if (base.Open(SQL_backoffice::tache_genante, Valeurs().texte("TYPE", type)).suivante())
                continue;
            if (const auto lancee = lancer(base, *travailleur, ids, TypeRapportVersIndex(type), maintenant)) {
                lancees.append(*lancee);
                lancees.last().travailleur = travailleur;
                travailleur->reveiller();
            }
        } catch (const Erreur &erreur) {
            writeLog(QString("LancerTachesEnAttente -> Except %1/%2 : %3")
                         .arg(ids.projet)
                         .arg(ids.profil)
                         .arg(erreur.texte()));
            lancees.append({ids, Etape::AT, erreur.texte()});
        }
    }
    return lancees;
}

// Takes what is due out of the plan, and adds the run to the queue. False when there are enough of them, and it stays
// planned.
static bool inscrire(SourceRequetes &base, const IdsRapport &ids, const QDateTime &maintenant, bool &nouvelle)
{
    Transaction t(base);
    const bool analyse = ids.projet != PROJET_SERVEUR;
    if (analyse) // first, like those who save its settings
        t.Open(SQL_vjx::verrouiller_profil, Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil));
    nouvelle = !ProjetsProfils_TestSiPlanifie(t, ids);
    if (nouvelle) {
        TZeltoQuery actives = t.Open(SQL_backoffice::compter_taches_actives);
        if (actives.suivante() && actives.entier(0) >= TACHES_MAX)
            return false;
        nouvelle = Rapport_InsererNouveau(t, ids, true, maintenant);
    } else { // after a long outage nobody may come to start it again
        t.ExecSQL(SQL_backoffice::reprendre_tache_arretee, projetEtProfil(ids));
    }
    t.ExecSQL(SQL_backoffice::retirer_executions_dues, projetEtProfil(ids).date("NOW", maintenant));
    if (analyse)
        VJX_CalculerProgrammes(t, ids, maintenant);
    t.valider();
    return true;
}

QList<TacheLancee> LancerExecutionsDues(SourceRequetes &base, const TableTravailleurs &travailleurs,
                                        const QDateTime &maintenant)
{
    QList<TacheLancee> lancees;
    for (TZeltoQuery due = base.Open(SQL_backoffice::executions_dues, Valeurs().date("NOW", maintenant));
         due.suivante();) {
        const IdsRapport ids{int(due.entier("idprojet")), int(due.entier("idprofil"))};
        try {
            bool nouvelle = false;
            if (!inscrire(base, ids, maintenant, nouvelle))
                break;
            if (nouvelle)
                lancees += LancerTachesEnAttente(base, travailleurs, maintenant);
            else
                lancees.append({ids, {}, {}, due.date("date")});
        } catch (const Erreur &erreur) {
            writeLog(QString("LancerExecutionsDues -> Except %1/%2 : %3")
                         .arg(ids.projet)
                         .arg(ids.profil)
                         .arg(erreur.texte()));
        }
    }
    return lancees;
}

bool TravailEnAttente(SourceRequetes &base, const TableTravailleurs &travailleurs, const QDateTime &reprise,
                      const QDateTime &maintenant)
{
    TZeltoQuery travail =
        base.Open(SQL_backoffice::travail_en_attente,
                  Valeurs().date("NOW", maintenant).date("REPRISE", reprise).textes("TYPES", travailleurs.keys()));
    return travail.suivante() && travail.entier("nb") > 0;
}
