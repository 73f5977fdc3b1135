#include "projects/suppression.h"

#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "querystores/SQL_communs.h"
#include "querystores/SQL_crawl.h"
#include "querystores/SQL_popularite.h"
#include "runtime/TGestionnaireLogKRVV4.h"

using namespace SQL_communs;

static const QList<RefEnonce> CONTENU_DU_RAPPORT{supprimer_rapport_cache_meilpos,
                                                 supprimer_rapport_cache_meilposprec,
                                                 supprimer_rapport_cache_scores,
                                                 supprimer_rapport_cache_syntbl,
                                                 supprimer_rapport_res_pos,
                                                 supprimer_rapport_res_lead,
                                                 supprimer_rapport_res_leadtmp,
                                                 supprimer_rapport_res_noto,
                                                 oublier_comparaisons_du_profil,
                                                 supprimer_rapport_res_nototmp,
                                                 supprimer_rapport_res_notoanap,
                                                 supprimer_rapport_res_notoanapd,
                                                 supprimer_rapport_res_notoprsite,
                                                 supprimer_rapport_res_notosynthese,
                                                 supprimer_rapport_res_pres,
                                                 supprimer_rapport_res_prestmp,
                                                 supprimer_rapport_anac_groupe,
                                                 supprimer_rapport_anac_pages,
                                                 supprimer_rapport_reqlisting,
                                                 supprimer_rapport_reqinfo,
                                                 supprimer_rapport_mc,
                                                 supprimer_rapport_or,
                                                 supprimer_rapport_url};

static bool vider(Transaction &t, const QList<RefEnonce> &enonces, const Valeurs &valeurs)
{
    bool tout = true;
    for (const RefEnonce &enonce : enonces) {
        try {
            t.proteger([&] { t.ExecSQL(enonce, valeurs); });
        } catch (const ErreurSQL &erreur) {
            writeLog(QString("OptionsProjet -> Except %1 %2").arg(enonce.numero).arg(erreur.detail));
            tout = false;
        }
    }
    return tout;
}

static Valeurs valeursDe(const IdsRapport &ids)
{
    return Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).entier("IDR", ids.rapport);
}

bool OptionsProjet_SupprimerRapport(SourceRequetes &base, const IdsRapport &ids)
{
    Transaction t(base);
    // The next report on backlinks may complete this one as it closes.
    t.Open(SQL_popularite::verrouiller_chiffres, Valeurs().entier("IDPROJ", ids.projet).entier("IDRAP", ids.rapport));
    const bool tout = vider(t, CONTENU_DU_RAPPORT, valeursDe(ids));
    t.ExecSQL(supprimer_rapport, valeursDe(ids));
    if (t.ExecSQL(supprimer_rapport_livraison, valeursDe(ids)) > 0)
        t.ExecSQL(SQL_backoffice::etat_des_livraisons, projetEtProfil(ids).entier("SINON", MAIL_AUCUN));
    t.valider();
    return tout;
}

void Rapport_Supprimer(SourceRequetes &base, const IdsRapport &ids)
{
    Transaction t(base);
    t.ExecSQL(supprimer_tache, projetEtRapport(ids).entier("IDPROFIL", ids.profil));
    if (ids.projet != PROJET_SERVEUR && ids.rapport > 0) { // a run that waits has no report yet
        for (const RefEnonce &enonce : CONTENU_DU_RAPPORT)
            t.ExecSQL(enonce, valeursDe(ids));
        t.ExecSQL(supprimer_rapport, valeursDe(ids));
    }
    t.valider();
}

void OptionsProjet_SupprimerAnalyse(SourceRequetes &base, const IdsRapport &ids)
{
    const Valeurs valeurs = valeursDe(ids);
    Transaction t(base);
    QString typ;
    {
        TZeltoQuery profil = t.Open(genre_profil_a_supprimer, valeurs);
        if (!profil.suivante())
            return t.valider();
        typ = profil.texte("typ").trimmed();
    }
    vider(t, {supprimer_profil_filecomplete, supprimer_profil_tache, supprimer_profil_dernierrapport}, valeurs);
    if (typ == codeProfil(Genre::ANS)) {
        vider(t, {supprimer_schema_audit}, valeurs);
    } else {
        QList<int> rapports;
        TZeltoQuery rapport = t.Open(rapports_a_supprimer, valeurs);
        while (rapport.suivante())
            rapports << rapport.entier("id");
        for (int id : rapports)
            OptionsProjet_SupprimerRapport(t, {ids.projet, ids.profil, id});
    }
    vider(t, {supprimer_profil_mc, supprimer_profil_or, supprimer_profil_url, supprimer_profil_groupesite}, valeurs);
    t.ExecSQL(supprimer_profil, valeurs);
    t.valider();
}

void ViderCrawl(SourceRequetes &base, const IdsRapport &ids)
{
    base.ExecSQL(SQL_crawl::vider, projetEtProfil(ids));
}

bool OptionsProjet_NettoyerTables(SourceRequetes &base, int idProjet)
{
    Transaction t(base);
    const bool tout =
        vider(t,
              {supprimer_restes_rapports, supprimer_restes_positions, supprimer_restes_concurrence_indexation,
               supprimer_restes_popularite, supprimer_adresses_inutiles},
              Valeurs().fragment("SOUSSQL", rapports_existants).entier("PRJ", idProjet));
    t.valider();
    return tout;
}
