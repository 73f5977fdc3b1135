/*
 * Deletes old reports by a numbered rule, on the engine's thread. nettoyer checks its two
 * arguments, lists the reports, deletes them one by one and then compacts the tables. Each report
 * has a transaction of its own, so those already deleted stay deleted when a later one fails or
 * the work is stopped.
 */
#include "maintenance/TGestionNettoyage.h"

#include "maintenance/compacter.h"
#include "projects/suppression.h"
#include "querystores/SQL_sauvegarde.h"
#include "resources/texts/screens/TextesArchives.h"
#include "resources/texts/variableTexteParametrage.h"
#include "runtime/TGestionnaireLogKRVV4.h"

static const int GARDES_PAR_AGE = 3;

// The deletion and the recount of the analysis's reports are committed together, so the count
// can't disagree with the rows after a failure. The result is passed on from
// OptionsProjet_SupprimerRapport.
bool Nettoyage_SupprimerRapport(SourceRequetes &base, const IdsRapport &ids)
{
    const Valeurs analyse = Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil);
    Transaction t(base);
    if (t.Open(SQL_sauvegarde::audit_sans_tache, Valeurs(analyse).entier("IDR", ids.rapport)).suivante())
        ViderCrawl(t, ids);
    const bool tout = OptionsProjet_SupprimerRapport(t, ids);
    t.ExecSQL(SQL_sauvegarde::recompter_rapports, analyse);
    t.valider();
    return tout;
}

// A report that can't be deleted doesn't hold up the others: it is counted, and a single error at
// the end gives the number left and the last cause.
void supprimerRapports(SourceRequetes &base, const QList<IdsRapport> &rapports, SuiviTravail &avancement)
{
    avancement.commencer(rapports.size());
    QSet<int> projets;
    int numero = 0, restes = 0;
    QString cause;
    for (const IdsRapport &ids : rapports) {
        avancement.decrire(remplir(TexteParamNettoyage::suppression(), {{"NUMERO_RAPPORT", ++numero},
                                                                        {"NB_RAPPORTS", int(rapports.size())},
                                                                        {"RAPPORT", TexteParamNettoyage::rapports()}}));
        try {
            Nettoyage_SupprimerRapport(base, ids);
            // Reached only when the deletion succeeded, so a project where nothing was deleted
            // isn't cleaned below.
            projets << ids.projet;
        } catch (const Erreur &erreur) {
            ++restes;
            cause = erreur.texte();
        }
        // Outside the try on purpose: the exception of a stop must end the loop and not count as
        // one more failed report. A statement cancelled by the stop is caught above, and the loop
        // then ends here.
        avancement.avancer(1);
    }
    // Once for each project, after its reports, however many there were. The call without a step
    // only looks for a stop.
    for (int projet : projets) {
        avancement.avancer();
        OptionsProjet_NettoyerTables(base, projet);
    }
    if (restes > 0)
        throw Erreur(remplir(TextesArchives::relevesRestes(), {{"NOMBRE", restes}, {"CAUSE", cause}}));
}

QList<IdsRapport> rapportsANettoyer(SourceRequetes &base, int idProjet, const RegleNettoyage &regle, bool automatique,
                                    const QDateTime &maintenant)
{
    // The date stays invalid when the rule sets no age.
    const QDateTime avant = regle.jours > 0 ? maintenant.addDays(-regle.jours) : QDateTime();
    // An automatic run keeps at least 3: a rule that keeps 1 then keeps 3, and one that keeps 5
    // still keeps 5.
    const int gardes = automatique ? std::max(regle.gardes, GARDES_PAR_AGE) : regle.gardes;
    QList<IdsRapport> rapports;
    for (TZeltoQuery projet = base.Open(SQL_sauvegarde::projets); projet.suivante();) {
        const int id = int(projet.entier("id"));
        // The example project is passed over even when it is the one asked for.
        if (id == PROJET_EXEMPLE || (idProjet != PROJET_SERVEUR && id != idProjet))
            continue;
        TZeltoQuery q = base.Open(SQL_sauvegarde::rapports_a_nettoyer,
                                  Valeurs().entier("IDP", id).date("AVANT", avant).entier("GARDES", gardes));
        while (q.suivante())
            rapports.append({id, int(q.entier("idprofil")), int(q.entier("id"))});
    }
    return rapports;
}

static MoteurEntretien::Resultat nettoyer(SourceRequetes &base, const QString &projet, const QString &regle,
                                          bool automatique, SuiviTravail &avancement)
{
    // Names the step under way and is moved on before each one, so that the catch can tell which
    // failed. Compacting still counts as part of the deletion.
    int code = TGestionNettoyage::ECHEC_REGLE;
    try {
        bool projetLu = false, regleLue = false;
        const int idProjet = projet.toInt(&projetLu);
        const uint numero = regle.toUInt(&regleLue);
        // toUInt refuses a negative number, so this one bound is enough to keep the index inside
        // REGLES_NETTOYAGE.
        if (!projetLu || !regleLue || numero >= std::size(REGLES_NETTOYAGE))
            throw Erreur(remplir(TextesArchives::regleInconnue(), {{"REGLE", projet + '/' + regle}}));
        avancement.decrire(TexteParamNettoyage::titre());
        code = TGestionNettoyage::ECHEC_LISTE;
        const QList<IdsRapport> rapports = rapportsANettoyer(base, idProjet, REGLES_NETTOYAGE[numero], automatique);
        code = TGestionNettoyage::ECHEC_SUPPRESSION;
        supprimerRapports(base, rapports, avancement);
        compacterTables(base, avancement);
        return {TGestionNettoyage::REUSSI, {}, {}};
    } catch (const Erreur &erreur) {
        // A stop ends here too, since avancer throws an Erreur, and it carries the code of the
        // step it interrupted.
        writeLog(QString("TGestionNettoyage -> Except %1 : %2").arg(code).arg(erreur.texte()));
        return {code, erreur.texte(),
                remplir(TexteParamNettoyage::echec(), {{"CODE_ERREUR", code}}) + "<br>" +
                    erreur.texte().toHtmlEscaped()};
    }
}

bool TGestionNettoyage::Lancer(const QString &projet, const QString &regle, bool automatique, const Fin &fin)
{
    // The two strings are copied for the thread, while the connection and the progress are the
    // engine's own.
    return lancer([=, &base = m_base,
                   &avancement = m_avancement] { return nettoyer(base, projet, regle, automatique, avancement); },
                  fin);
}
