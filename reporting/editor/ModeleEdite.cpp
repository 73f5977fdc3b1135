#include "reporting/editor/ModeleEdite.h"

#include "UExport/models/TgestionModelExportation.h"

ModeleEdite ModeleEdite::lire(SourceRequetes &base, const TUnModelExportation &modele)
{
    const TValeurModelExportation valeurs = modele.GetValeurs(base);
    // The caller's list may be older than the last change.
    for (const TUnModelExportation &stocke :
         TgestionModelExportation(base, modele.idProjet, modele.genre).modelesProjet)
        if (stocke.idModele == modele.idModele)
            return {stocke, valeurs, TGestionCSS(base)};
    throw ErreurModeleSupprime();
}

bool ModeleEdite::renommer(SourceRequetes &base, const QString &nom) const
{
    TgestionModelExportation gestion;
    gestion.idProjet = modele.idProjet;
    if (!gestion.NomLibre(base, nom))
        return false;
    gestion.Renommer(base, modele.idProjet, modele.idModele, nom);
    return true;
}

bool ModeleEdite::enregistrer(SourceRequetes &base, const ModeleEdite *lu) const
{
    Transaction t(base);
    const ModeleEdite stocke = lire(t, modele); // nobody else stores it until the end
    if (lu && (stocke.valeurs.blocs != lu->valeurs.blocs || stocke.modele.idCss != lu->modele.idCss)) {
        t.valider();
        return false;
    }
    valeurs.Enregistrer(t);
    TgestionModelExportation().SetCSS(t, modele.idProjet, modele.idModele, modele.idCss);
    t.valider();
    return true;
}
