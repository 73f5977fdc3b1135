#include "maintenance/importation.h"

#include "maintenance/chargement.h"
#include "projects/TGestionProjets.h"
#include "projects/TGestionnaireParams.h"
#include "projects/suppression.h"
#include "querystores/SQL_gestionProjets.h"
#include "querystores/SQL_sauvegarde.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesArchives.h"

#include <QDir>

static QString nomLibre(SourceRequetes &base, const QString &origine, bool commeCopie)
{
    if (!commeCopie && !Projet_NomExiste(base, origine))
        return origine;
    QString nom = origine + "_backup_";
    for (int numero = 2; Projet_NomExiste(base, nom); ++numero)
        nom = origine + "_backup_" + QString::number(numero);
    return nom;
}

static int inscrire(SourceRequetes &base, const ProjetArchive &projet, const QString &nom)
{
    TZeltoQuery cree =
        base.Open(SQL_gestionProjets::creer_projet, Valeurs().date("NOW", projet.creation).texte("NOM", nom));
    cree.suivante();
    const int id = int(cree.entier("id"));
    for (const ProjetArchive::Date &d : projet.dates)
        EnregistrerParamRapport(base, d.nom, id, d.analyse, d.rapport, d.date);
    return id;
}

// The runs that were under way at the export have no task here. Setting the state plans the runs of an active project.
static void ImportExport_NettoyerRapports(SourceRequetes &base, int idProjet, int etat)
{
    for (TZeltoQuery q = base.Open(SQL_sauvegarde::rapports_inacheves, Valeurs().entier("IDP", idProjet));
         q.suivante();)
        Rapport_Supprimer(base, {idProjet, int(q.entier("idprofil")), int(q.entier("id"))});
    TUnProjet projet;
    projet.id = idProjet;
    projet.SetEtat(base, etat);
}

// Their next reports would reach the client in another shape without a word.
static void remplacerModelesAbsents(SourceRequetes &base, int idProjet, int ancien, SuiviTravail &avancement)
{
    QStringList analyses;
    for (TZeltoQuery q = base.Open(SQL_sauvegarde::remplacer_modeles_absents,
                                   Valeurs().entier("IDP", idProjet).entier("ANCIEN", ancien));
         q.suivante();)
        if (q.booleen("envoimail"))
            analyses << q.texte("nomD");
    if (!analyses.isEmpty())
        avancement.avertir(remplir(TextesArchives::modelesAbsents(), {{"ANALYSES", analyses.join(", ")}}));
}

int importerProjet(SourceRequetes &base, const QString &fichier, bool commeCopie, SuiviTravail &avancement)
{
    avancement.decrire(TexteSauvegarde::initialisation());
    if (QDir::isRelativePath(fichier))
        throw ErreurArchive(ARCHIVE_ILLISIBLE, remplir(TextesArchives::cheminRelatif(), {{"FICHIER", fichier}}));
    const LecteurArchive archive(fichier);
    archive.exigerGenre(true);
    const ProjetArchive &projet = *archive.resume().projet;

    Transaction t(base);
    Chargement chargement(t, archive, avancement);
    const QString nom = nomLibre(t, projet.nom, commeCopie);
    // It is still here and active: a copy with its schedules would send each report to the client twice.
    const bool enDouble =
        t.Open(SQL_gestionProjets::projet_actif_du_nom, Valeurs().texte("NOM", projet.nom)).suivante();
    const int id = inscrire(t, projet, nom);
    avancement.decrire(remplir(TexteSauvegarde::ecritureProjet(), {{"NOM_PROJET", nom}, {"AVANCEMENT_FICHIER", ""}}));
    for (const SchemaArchive &schema : archive.resume().schemas) {
        const QString nouveau = schema.nom.startsWith("prj") ? QString("prj%1").arg(id)
                                                             : QString("cr%1-").arg(id) + schema.nom.section('-', -1);
        chargement.charger(t, schema, nouveau);
        chargement.adapter(t, nouveau);
    }

    avancement.decrire(TexteSauvegarde::finalisation());
    t.ExecSQL(SQL_sauvegarde::oublier_dernieres_notes, Valeurs().entier("IDP", id));
    remplacerModelesAbsents(t, id, projet.id, avancement);
    t.ExecSQL(SQL_sauvegarde::adopter_modeles, Valeurs().entier("IDP", id).entier("ANCIEN", projet.id));
    if (enDouble) {
        t.ExecSQL(SQL_sauvegarde::vider_programmations, Valeurs().entier("IDP", id));
        avancement.avertir(TextesArchives::copieSansProgrammation());
    }
    ImportExport_NettoyerRapports(t, id, projet.etat);
    Projet_MajVariation(t, id);
    avancement.avancer();
    t.valider();
    return id;
}
