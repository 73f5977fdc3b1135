#include "maintenance/restauration.h"

#include "maintenance/ProchaineExecution.h"
#include "maintenance/chargement.h"
#include "projects/TGestionnaireParams.h"
#include "projects/planification.h"
#include "projects/suppression.h"
#include "projects/taches.h"
#include "querystores/SQL_backoffice.h"
#include "querystores/SQL_gestionProjets.h"
#include "querystores/SQL_sauvegarde.h"
#include "querystores/entretien.h"
#include "querystores/ouvrirBase.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesArchives.h"
#include "runtime/TGestionnaireLogKRVV4.h"

namespace {
// The suite's database and those beside it, seen from one that is none of them.
class Bases
{
public:
    explicit Bases(const TGestionZeltoConnction &serveur)
        : entree(serveur, "postgres"), courante(serveur.params().base), copie(courante + "_backup_1"),
          neuve(courante + "_backup_2"), perimee(courante + "_backup_3")
    {
    }

    bool existe(const QString &nom)
    {
        return entree.Open(SQL_gestionProjets::base_existe, Valeurs().texte("NOM_BASE", nom)).suivante();
    }

    // What stays goes at the next start of the task server.
    void retirerRestes()
    {
        for (const QString &nom : {neuve, perimee})
            try {
                entree.Open(SQL_sauvegarde::fermer_sessions, Valeurs().texte("NOM", nom));
                entree.ExecSQL(SQL_sauvegarde::retirer_base, Valeurs().texte("NOM", nom));
            } catch (const Erreur &erreur) {
                writeLog("Restauration -> Except " + erreur.texte());
            }
    }

    // All of them, or none.
    void renommer(const QList<std::pair<QString, QString>> &noms)
    {
        for (const auto &[nom, nouveau] : noms)
            entree.Open(SQL_sauvegarde::fermer_sessions, Valeurs().texte("NOM", nom));
        Transaction t(entree);
        for (const auto &[nom, nouveau] : noms)
            t.ExecSQL(SQL_sauvegarde::renommer_base, Valeurs().texte("NOM", nom).texte("NOUVEAU", nouveau));
        t.valider();
    }

    ConnexionPrivee entree;
    const QString courante, copie, neuve, perimee;
};
} // namespace

// The task server closes what holds something.
static void clore(SourceRequetes &base, const IdsRapport &ids, Genre genre)
{
    if (Rapport_ADuContenu(base, ids, genre))
        Rapport_Terminer(base, ids);
    else
        Rapport_Supprimer(base, ids);
}

// What was under way or due has perhaps been paid for and sent since the rows were stored. One transaction for each
// analysis, or it would hold the locks of hundreds of projects.
static void arreterAnalyses(SourceRequetes &base, SuiviTravail &avancement)
{
    const QDateTime maintenant = QDateTime::currentDateTime();
    base.ExecSQL(SQL_sauvegarde::taire_les_taches);
    for (TZeltoQuery q = base.Open(SQL_sauvegarde::analyses_a_arreter, Valeurs().date("NOW", maintenant));
         q.suivante();) {
        const IdsRapport ids{int(q.entier("idpr")), int(q.entier("idpro")), int(q.entier("idr"))};
        try {
            Transaction t(base);
            if (!q.estNul("type"))
                clore(t, ids, TypeRapportVersIndex(q.texte("type")));
            Planification_RetirerDues(t, ids, maintenant);
            const auto analyse = ProchaineExecution::lire(t, ids);
            t.valider();
            if (analyse)
                avancement.avertir(analyse->texte());
        } catch (const ErreurSQL &erreur) {
            if (erreur.passagere())
                throw;
            // A project whose tables are lost can't run either, and the others have to come back.
            writeLog(QString("Restauration -> Except %1 : %2").arg(ids.projet).arg(erreur.texte()));
        }
    }
}

// An archive holds its own backup as running, and an overdue clean-up would delete what the user came for.
static void preparerLaReprise(SourceRequetes &base, SuiviTravail &avancement)
{
    base.ExecSQL(SQL_sauvegarde::oublier_taches_du_serveur);
    arreterAnalyses(base, avancement);
    EnregistrerParamRapportMaintenant(base, "sauv_derniere_restauration", PROJET_SERVEUR, -4, -4);
    AppliquerDroits(base);
}

static void remplirBase(SourceRequetes &base, const Resume &resume, Chargement &chargement, SuiviTravail &avancement)
{
    QHash<int, QString> projets;
    for (const SchemaArchive &schema : resume.schemas) {
        const QString projet = projets.value(projetDuSchema(schema.nom));
        avancement.decrire(projet.isEmpty() ? remplir(TexteSauvegarde::ecritureCommun(), {{"AVANCEMENT_FICHIER", ""}})
                                            : remplir(TexteSauvegarde::ecritureProjet(),
                                                      {{"NOM_PROJET", projet}, {"AVANCEMENT_FICHIER", ""}}));
        Transaction t(base);
        chargement.charger(t, schema, schema.nom);
        try {
            chargement.adapter(t, schema.nom);
        } catch (const ErreurArchive &erreur) { // a damaged project comes back as it was, and the others with it
            if (schema.nom == "commun")
                throw;
            writeLog("Restauration -> Except " + schema.nom + " : " + erreur.texte());
        }
        t.valider();
        if (schema.nom == "commun")
            for (TZeltoQuery q = base.Open(SQL_sauvegarde::projets); q.suivante();)
                projets[int(q.entier("id"))] = q.texte("nomD");
    }
    avancement.decrire(TexteSauvegarde::finalisation());
    preparerLaReprise(base, avancement);
}

void restaurerBase(const TGestionZeltoConnction &serveur, const QString &fichier, SuiviTravail &avancement)
{
    avancement.decrire(TexteSauvegarde::initialisation());
    const LecteurArchive archive(fichier);
    archive.exigerGenre(false);

    Bases bases(serveur);
    bases.retirerRestes();
    const auto ranger = qScopeGuard([&] { bases.retirerRestes(); });
    Chargement chargement(bases.entree, archive, avancement);
    bases.entree.ExecSQL(SQL_sauvegarde::creer_base, Valeurs().texte("NOM", bases.neuve));
    {
        ConnexionPrivee neuve(serveur, bases.neuve);
        remplirBase(neuve, archive.resume(), chargement, avancement);
    }

    QList<std::pair<QString, QString>> noms{{bases.neuve, bases.courante}};
    if (bases.existe(bases.courante)) {
        noms.prepend({bases.courante, bases.copie});
        if (bases.existe(bases.copie))
            noms.prepend({bases.copie, bases.perimee});
    }
    bases.renommer(noms);
}

void revenirALaCopie(const TGestionZeltoConnction &serveur, SuiviTravail &avancement)
{
    avancement.decrire(TexteSauvegarde::retourCopie());
    avancement.commencer(2);
    Bases bases(serveur);
    if (!bases.existe(bases.copie))
        throw ErreurArchive(PAS_DE_COPIE, TextesArchives::pasDeCopie());
    bases.retirerRestes();
    {
        ConnexionPrivee copie(serveur, bases.copie);
        if (lireTables(copie, "^commun$").isEmpty()) // of a machine where the suite had never run
            throw ErreurArchive(PAS_DE_COPIE, TextesArchives::pasDeCopie());
        preparerSchemaCommun(copie); // the suite may have been updated since
        preparerLaReprise(copie, avancement);
    }
    avancement.avancer(1);
    if (bases.existe(bases.courante))
        bases.renommer({{bases.courante, bases.neuve}, {bases.copie, bases.courante}, {bases.neuve, bases.copie}});
    else
        bases.renommer({{bases.copie, bases.courante}});
}

bool restaurationInterrompue(const TGestionZeltoConnction &serveur)
{
    try {
        Bases bases(serveur);
        return bases.existe(bases.neuve);
    } catch (const Erreur &erreur) {
        writeLog("restaurationInterrompue -> Except " + erreur.texte());
        return false;
    }
}
