/*
 * Keeps lists of report models of one kind in memory and writes changes through to the database.
 * The constructor reads the project's models and the common ones; Charger, ChargerType and
 * ChargerTous fill the other lists on demand and replace what was there. Deletions, new names and
 * new style sheets are written first and then mirrored in `modelesProjet` alone. A failed write
 * thus leaves that list as it was, and the other lists show the old state until they are read
 * again.
 */
#include "UExport/models/TgestionModelExportation.h"

#include "querystores/SQL_exportation.h"
#include "resources/texts/VariableTextModelExport.h"

static TUnModelExportation lireModele(const TZeltoQuery &ligne, int idProjet, Genre genre)
{
    QString nom = ligne.texte("nomD");
    // Names of common models may hold the markers MOD1 and MOD2; those of a project are taken as
    // they are.
    if (idProjet == PROJET_SERVEUR)
        nom = remplir(
            nom, {{"MOD1", TexteNouveauModele::rapportSynthetique()}, {"MOD2", TexteNouveauModele::rapportDetaille()}});
    return {.idProjet = idProjet,
            .idModele = int(ligne.entier("idu")),
            .genre = genre,
            .nomModele = nom,
            .dateDernierExport = ligne.date("datedernierexport"),
            .idCss = int(ligne.entier("idcss"))};
}

static QList<TUnModelExportation> modelesDuProjet(SourceRequetes &base, int idProjet, Genre genre)
{
    QList<TUnModelExportation> modeles;
    TZeltoQuery ligne = base.Open(SQL_exportation::modeles_du_projet,
                                  Valeurs().entier("IDPRJ", idProjet).texte("TYPE", typeModele(genre)));
    while (ligne.suivante()) {
        modeles.append(lireModele(ligne, idProjet, genre));
        // `favori` is read only here: entries of `modelesCommuns` and `modelesPourTous` keep its
        // default, false.
        modeles.last().favori = ligne.booleen("favoris");
    }
    return modeles;
}

static auto estLeModele(int idProjet, int idModele)
{
    // The ids are captured by value, since the predicate outlives this call.
    return
        [=](const TUnModelExportation &modele) { return modele.idProjet == idProjet && modele.idModele == idModele; };
}

TgestionModelExportation::TgestionModelExportation(SourceRequetes &base, int idProjet, Genre genre)
    : idProjet(idProjet), genre(genre), modelesProjet(modelesDuProjet(base, idProjet, genre))
{
    TZeltoQuery commun = base.Open(SQL_exportation::modeles_communs, Valeurs().texte("TYPE", typeModele(genre)));
    while (commun.suivante())
        modelesCommuns.append(lireModele(commun, PROJET_SERVEUR, genre));
}

QString TgestionModelExportation::GetModel(int projet, int modele) const
{
    const QList<TUnModelExportation> tous = modelesProjet + modelesCommuns;
    const auto trouve = std::ranges::find_if(tous, estLeModele(projet, modele));
    return trouve == tous.end() ? QString() : trouve->nomModele;
}

TUnModelExportation &TgestionModelExportation::Ajouter()
{
    // The reference holds only until `modelesProjet` changes again. The entry has idModele -1
    // until its Enregistrer has run.
    return modelesProjet.emplaceBack(TUnModelExportation{.idProjet = idProjet, .genre = genre});
}

void TgestionModelExportation::Supprimer(SourceRequetes &base, int projet, int modele)
{
    const auto trouve = std::ranges::find_if(modelesProjet, estLeModele(projet, modele));
    // A model that isn't in this list, such as one of another project, stays in the database too.
    if (trouve == modelesProjet.end())
        return;
    trouve->Supprimer(base);
    modelesProjet.erase(trouve);
}

void TgestionModelExportation::Renommer(SourceRequetes &base, int projet, int modele, const QString &nom)
{
    // Unlike Supprimer, this writes without asking the list first, so a model of another project
    // can be renamed too. No row changed means that it is gone, and the list stays untouched.
    if (base.ExecSQL(SQL_exportation::renommer_modele,
                     Valeurs().entier("IDPRJ", projet).entier("IDU", modele).texte("NOM", nomSansAntislash(nom))) == 0)
        throw ErreurModeleSupprime();
    if (const auto trouve = std::ranges::find_if(modelesProjet, estLeModele(projet, modele));
        trouve != modelesProjet.end())
        trouve->nomModele = nomSansAntislash(nom);
}

void TgestionModelExportation::SetCSS(SourceRequetes &base, int projet, int modele, int idCss)
{
    if (base.ExecSQL(SQL_exportation::changer_feuille,
                     Valeurs().entier("IDPRJ", projet).entier("IDU", modele).entier("IDCSS", idCss)) == 0)
        throw ErreurModeleSupprime();
    if (const auto trouve = std::ranges::find_if(modelesProjet, estLeModele(projet, modele));
        trouve != modelesProjet.end())
        trouve->idCss = idCss;
}

bool TgestionModelExportation::NomLibre(SourceRequetes &base, const QString &nom) const
{
    // The name is compared as Enregistrer and Renommer would store it: "a\b" becomes "ab", so "ab"
    // is what must be free.
    return !base.Open(SQL_exportation::nom_de_modele_pris,
                      Valeurs().entier("IDPRJ", idProjet).texte("NOM", nomSansAntislash(nom)))
                .suivante();
}

void TgestionModelExportation::Charger(SourceRequetes &base)
{
    QHash<int, QList<TUnModelExportation>> existants; // by project, each read once
    const auto existe = [&](const TUnModelExportation &favori) {
        const int projet = favori.idProjet;
        // A project that is gone gets an empty list, so it too is looked up just once, and its
        // favourites all fail the test below.
        if (!existants.contains(projet))
            existants[projet] = base.Open(SQL_exportation::projet_existe, Valeurs().entier("IDP", projet)).suivante()
                                    ? modelesDuProjet(base, projet, genre)
                                    : QList<TUnModelExportation>();
        return std::ranges::any_of(existants[projet], estLeModele(projet, favori.idModele));
    };

    QList<TUnModelExportation> modeles;
    TZeltoQuery ligne = base.Open(SQL_exportation::modeles_pour_tous, Valeurs().texte("TYPE", typeModele(genre)));
    while (ligne.suivante()) {
        TUnModelExportation modele = lireModele(ligne, int(ligne.entier("idp")), genre);
        if (modele.idProjet == PROJET_SERVEUR || existe(modele))
            modeles.append(modele);
        else
            modele.DemarquerFavori(base);
    }
    // Assigned at the end, so that an exception on the way keeps the former list.
    modelesPourTous = modeles;
}

void TgestionModelExportation::ChargerType(SourceRequetes &base, int idProjetChoisi)
{
    modelesProjetChoisi = modelesDuProjet(base, idProjetChoisi, genre);
}

void TgestionModelExportation::ChargerTous(SourceRequetes &base)
{
    TZeltoQuery ligne = base.Open(SQL_exportation::projets);
    // Cleared only after the query has been opened: if that throws, the old list stays.
    projets.clear();
    while (ligne.suivante())
        projets.append({int(ligne.entier("id")), ligne.texte("nomD")});
}
