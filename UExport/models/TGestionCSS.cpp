#include "UExport/models/TGestionCSS.h"

#include "UExport/models/TUnModelExportation.h"
#include "querystores/SQL_exportation.h"

void TGestionCSS::charger(SourceRequetes &base)
{
    TZeltoQuery ligne = base.Open(SQL_exportation::feuilles);
    liste.clear();
    while (ligne.suivante())
        liste.append({int(ligne.entier("idcss")), ligne.texte("nomD"), ligne.booleen("modifiable")});
}

QString TGestionCSS::getCSS(SourceRequetes &base, int id)
{
    TZeltoQuery ligne = base.Open(SQL_exportation::lire_feuille, Valeurs().entier("id", id));
    return ligne.suivante() ? ligne.texte("cssD") : QString();
}

bool TGestionCSS::majCSS(SourceRequetes &base, int id, const QString &texte, const std::optional<QString> &lu)
{
    Valeurs valeurs = Valeurs().entier("id", id).texte("txt", texte);
    lu ? valeurs.texte("lu", *lu) : valeurs.nul("lu");
    return base.ExecSQL(SQL_exportation::ecrire_feuille, valeurs) > 0;
}

void TGestionCSS::renommer(SourceRequetes &base, int id, const QString &nom)
{
    base.ExecSQL(SQL_exportation::renommer_feuille, Valeurs().entier("id", id).texte("txt", nomSansAntislash(nom)));
}

int TGestionCSS::ajouter(SourceRequetes &base, const QString &nom, const QString &texte)
{
    Transaction t(base); // so that it isn't created twice
    TZeltoQuery ligne =
        t.Open(SQL_exportation::ajouter_feuille, Valeurs().texte("nom", nomSansAntislash(nom)).texte("txt", texte));
    const int id = ligne.suivante() ? int(ligne.entier("id")) : 0;
    t.valider();
    return id;
}
