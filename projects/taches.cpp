#include "projects/taches.h"

#include "projects/progression.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_backoffice.h"
#include "querystores/SQL_communs.h"
#include "querystores/SQL_crawl.h"
#include "runtime/TGestionnaireLogKRVV4.h"

static const char TABLE_ABSENTE[] = "42P01"; // SQLSTATE

bool Rapport_InsererNouveau(SourceRequetes &base, const IdsRapport &ids, bool automatique, const QDateTime &maintenant)
{
    try {
        Transaction t(base); // a repeated insertion would find its own row
        QString code;
        bool envoi = false;
        if (ids.projet == PROJET_SERVEUR) {
            code = codeTacheServeur(ids.profil);
        } else if (TZeltoQuery profil = t.Open(SQL_communs::profil_a_lancer, projetEtProfil(ids)); profil.suivante()) {
            const QString typ = profil.texte("typ").trimmed();
            if (const Genre genre = genreProfil(typ); typ == codeProfil(genre))
                code = codeTache(genre);
            envoi = automatique && profil.booleen("envoimail");
        }
        if (code.isEmpty()) {
            writeLog("U_BackprojetProfils.Rapport_InsererNouveau -> Type inconnu ds  Rapport_InsererNouveau");
            t.valider();
            return false;
        }
        const qint64 lignes = t.ExecSQL(SQL_communs::inserer_tache, projetEtProfil(ids)
                                                                        .date("NOW", maintenant)
                                                                        .booleen("AUTO", automatique)
                                                                        .booleen("ENVOIMAIL", envoi)
                                                                        .texte("TYPE", code));
        t.valider();
        return lignes > 0;
    } catch (const ErreurSQL &erreur) {
        writeLog("U_BackprojetProfils.Rapport_InsererNouveau -> Except ds Rapport_InsererNouveau : " + erreur.detail);
        if (erreur.etat != TABLE_ABSENTE)
            throw;
        return false;
    }
}

void Rapport_Terminer(SourceRequetes &base, const IdsRapport &ids)
{
    Transaction t(base);
    t.ExecSQL(SQL_backoffice::abandonner_le_reste, projetEtRapport(ids));
    t.ExecSQL(SQL_backoffice::terminer_tache, projetEtRapport(ids));
    t.valider();
}

bool Rapport_ADuContenu(SourceRequetes &base, const IdsRapport &ids, Genre genre)
{
    if (ids.rapport <= 0) // it hasn't started yet
        return false;
    if (genre == Genre::ANS) // its tables hold the audit before until the home page has answered
        return base.Open(SQL_crawl::lire_etat, projetEtProfil(ids).entier("IDRAPPORT", ids.rapport)).suivante();
    if (genre == Genre::NOT)
        return base.Open(SQL_backoffice::releve_de_liens_entame, projetEtRapport(ids)).suivante();
    return base.Open(SQL_backoffice::une_requete_faite, projetEtRapport(ids)).suivante();
}

// Whatever its step is: an incident tells nothing of the one before.
static int partFaite(SourceRequetes &base, const IdsRapport &ids, Genre genre, const QString &etape)
{
    if (genre != Genre::NOT)
        return ActionenCours_Progression(base, ids, genre, etape);
    const ProgressionNoto noto = ActionenCours_ProgressionNoto(base, ids);
    return (noto.pourcent[0] + noto.pourcent[1] + noto.pourcent[2]) / 3;
}

void Rapport_NoterReprise(SourceRequetes &base, const IdsRapport &ids, const QDateTime &maintenant)
{
    if (ids.rapport <= 0) // it hasn't started yet
        return;
    TZeltoQuery tache = base.Open(SQL_backoffice::tache_du_profil, projetEtProfil(ids));
    if (!tache.suivante())
        return;
    const Genre genre = TypeRapportVersIndex(tache.texte("type"));
    base.ExecSQL(SQL_backoffice::marquer_reprise,
                 projetEtRapport(ids)
                     .date("NOW", maintenant)
                     .date("UTC", maintenant.toUTC())
                     .date("AVANT", maintenant.toUTC().addSecs(-ARRET_LONG))
                     .booleen("VIDE", !Rapport_ADuContenu(base, ids, genre))
                     .entier("PRC", partFaite(base, ids, genre, tache.texte("etape"))));
}

bool ProjetsProfils_TestSiPlanifie(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery taches =
        base.Open(SQL_communs::compter_taches, Valeurs().entier("IDPROJ", ids.projet).entier("IDPROFIL", ids.profil));
    return taches.suivante() && taches.entier(0) != 0;
}

// Adds the rows (value, count) of a query: all of them, and those whose value counts as done.
template<typename Fait>
static void compter(TZeltoQuery lignes, qint64 &fait, qint64 &total, const Fait &estFait)
{
    while (lignes.suivante()) {
        total += lignes.entier(1);
        if (estFait(lignes.texte(0)))
            fait += lignes.entier(1);
    }
}

static bool requeteFaite(const QString &etat)
{
    return etat == EtatRequete::FI;
}

static qint64 premierNombre(TZeltoQuery ligne)
{
    return ligne.suivante() ? ligne.entier(0) : 0;
}

int ActionenCours_Progression(SourceRequetes &base, const IdsRapport &ids, Genre genre, const QString &etape,
                              int progressionServeur)
{
    if (genre == Genre::GA) {
        if (etape == Etape::AT)
            return 0;
        TZeltoQuery tache = base.Open(SQL_communs::progression_analytics);
        return tache.suivante() ? pourcentage(tache.entier(0), tache.entier(1)) : 0;
    }
    if (ids.projet == PROJET_SERVEUR)
        return etape == Etape::AT ? 0 : progressionServeur;
    if (genre == Genre::ANS) {
        if (etape != Etape::PEC)
            return premierNombre(base.Open(SQL_communs::progression_audit, projetEtRapport(ids)));
        return progressionPageRanks(
            premierNombre(base.Open(SQL_communs::compter_pagerank_faits_audit, projetEtProfil(ids))),
            premierNombre(base.Open(SQL_communs::compter_pagerank_audit, projetEtProfil(ids))));
    }
    if (genre == Genre::NOT) {
        const ProgressionNoto noto = ActionenCours_ProgressionNoto(base, ids);
        return progressionNoto(etape, noto.pourcent[0], noto.pourcent[1], noto.pourcent[2]);
    }
    try {
        qint64 fait = 0, total = 0;
        compter(base.Open(SQL_communs::requetes_par_etat, projetEtRapport(ids)), fait, total, requeteFaite);
        return pourcentage(fait, total);
    } catch (const Erreur &erreur) {
        writeLog("U_BackprojetProfils.ActionenCours_ProgressionNoto -> Except 4 : " + erreur.texte());
        return 0;
    }
}

ProgressionNoto ActionenCours_ProgressionNoto(SourceRequetes &base, const IdsRapport &ids)
{
    ProgressionNoto noto;
    const auto partie = [&](int n, const char *numero, const QList<RefEnonce> &enonces, const auto &estFait) {
        try {
            qint64 fait = 0, total = 0;
            for (const RefEnonce &enonce : enonces)
                compter(base.Open(enonce, projetEtRapport(ids)), fait, total, estFait);
            noto.pourcent[n] = pourcentage(fait, total);
            noto.texte[n] = QString("(%1/%2)").arg(fait).arg(total);
        } catch (const Erreur &erreur) {
            writeLog(QString("U_BackprojetProfils.ActionenCours_ProgressionNoto -> Except%1 : %2")
                         .arg(numero, erreur.texte()));
        }
    };
    partie(0, "", {SQL_communs::requetes_par_etat}, requeteFaite);
    partie(1, " 2", {SQL_communs::pages_liantes_par_etat},
           [](const QString &et) { return et != EtatPageLiante::A_LIRE; });
    partie(2, " 3 ", {SQL_communs::pages_liantes_par_pagerank, SQL_communs::sites_liants_par_pagerank},
           [](const QString &pr) { return pr.toInt() != PR_ATTENDU; });
    return noto;
}

void ActionenCours_DemanderMaj(SourceRequetes &base, const QDateTime &maintenant)
{
    Transaction t(base);
    if (premierNombre(t.Open(SQL_communs::compter_demandes_analytics)) > 0) {
        t.ExecSQL(SQL_communs::avancer_demande_analytics);
    } else {
        t.ExecSQL(SQL_communs::retirer_demande_analytics);
        t.ExecSQL(SQL_communs::demander_analytics, Valeurs()
                                                       .entier("IDPROFIL", -1)
                                                       .entier("IDPROJET", PROJET_SERVEUR)
                                                       .date("DATE", maintenant.date().startOfDay()));
    }
    t.valider();
}

DernierRapport ProjetsProfils_LireDernierRapport(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery rapport =
        base.Open(SQL_communs::dernier_rapport, Valeurs().entier("ID", ids.profil).entier("IDPROJET", ids.projet));
    return rapport.suivante() ? DernierRapport{int(rapport.entier(0)), rapport.texte(1)} : DernierRapport();
}

QString getEtapeRapport(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery tache =
        base.Open(SQL_communs::etape_rapport,
                  Valeurs().entier("IDPROJ", ids.projet).entier("IDPROF", ids.profil).entier("IDR", ids.rapport));
    return tache.suivante() ? tache.texte("etape") : QString();
}
