/*
 * Stores report models and their favourite marks, and leaves the blocks to
 * TValeurModelExportation. Each write runs in a Transaction that ends with valider(); idModele,
 * favori and the target of Copier change only after it, so an exception on the way leaves them as
 * they were. Copier hands its own Transaction to the calls inside it, so that the model and its
 * blocks are stored together.
 */
#include "UExport/models/TUnModelExportation.h"

#include "querystores/SQL_exportation.h"

QString nomSansAntislash(QString nom)
{
    return nom.remove(u'\\');
}

void TUnModelExportation::Enregistrer(SourceRequetes &base)
{
    nomModele = nomSansAntislash(nomModele);
    Transaction t(base); // so that it isn't created twice
    TZeltoQuery cree = t.Open(SQL_exportation::creer_modele, Valeurs()
                                                                 .entier("IDPRJ", idProjet)
                                                                 .texte("NOM", nomModele)
                                                                 .texte("TYPE", typeModele(genre))
                                                                 .entier("IDCSS", idCss));
    cree.suivante();
    const int id = int(cree.entier("idu"));
    t.valider();
    idModele = id;
}

void TUnModelExportation::Copier(SourceRequetes &base, TUnModelExportation &cible) const
{
    Transaction t(base);
    // A common model's titles are read in the user's language, so the copy holds them as ordinary
    // text, without markers.
    TValeurModelExportation valeurs = GetValeurs(t);
    TUnModelExportation copie = cible;
    copie.genre = genre;
    copie.idCss = idCss;
    // The model goes in before its blocks: they need its new id, and valeurs.Enregistrer throws
    // when the model's row is missing.
    copie.Enregistrer(t);
    valeurs.idProjet = copie.idProjet;
    valeurs.idModele = copie.idModele;
    valeurs.Enregistrer(t);
    t.valider();
    cible = copie;
}

TValeurModelExportation TUnModelExportation::GetValeurs(SourceRequetes &base) const
{
    TValeurModelExportation valeurs;
    valeurs.Charger(base, idProjet, idModele);
    return valeurs;
}

QStringList TUnModelExportation::AnalysesQuiLivrent(SourceRequetes &base) const
{
    QStringList noms;
    TZeltoQuery ligne =
        base.Open(SQL_exportation::analyses_qui_livrent, Valeurs().entier("IDP", idProjet).entier("IDU", idModele));
    while (ligne.suivante())
        noms << ligne.texte("nomD");
    return noms;
}

void TUnModelExportation::Supprimer(SourceRequetes &base) const
{
    const Valeurs modele = Valeurs().entier("IDPRJ", idProjet).entier("IDU", idModele);
    Transaction t(base);
    // The model first: its row waits for whoever is storing blocks.
    t.ExecSQL(SQL_exportation::supprimer_modele, modele);
    t.ExecSQL(SQL_exportation::vider_modele, modele);
    t.valider();
}

void TUnModelExportation::MarquerFavori(SourceRequetes &base)
{
    const Valeurs modele = Valeurs().entier("IDP", idProjet).entier("IDU", idModele);
    Transaction t(base);
    // No row changed means that the model is gone; the throw comes before a favourite is added for
    // it.
    if (t.ExecSQL(SQL_exportation::marquer_favori, modele) == 0)
        throw ErreurModeleSupprime();
    t.ExecSQL(SQL_exportation::ajouter_favori,
              Valeurs(modele).entier("IDCSS", idCss).texte("NOM", nomModele).texte("TYPEM", typeModele(genre)));
    t.valider();
    favori = true;
}

void TUnModelExportation::DemarquerFavori(SourceRequetes &base)
{
    const Valeurs modele = Valeurs().entier("IDP", idProjet).entier("IDU", idModele);
    Transaction t(base);
    t.ExecSQL(SQL_exportation::retirer_favori, modele);
    // An ErreurSQL ends here, so that valider() still follows and the favourite is removed all the
    // same.
    try {
        t.proteger([&] { t.ExecSQL(SQL_exportation::demarquer_favori, modele); });
    } catch (const ErreurSQL &) {
        // The favourite may have outlived its project.
    }
    t.valider();
    favori = false;
}
