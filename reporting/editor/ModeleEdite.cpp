#include "reporting/editor/ModeleEdite.h"

#include "UExport/models/TgestionModelExportation.h"

ModeleEdite ModeleEdite::lire(SourceRequetes &base, const TUnModelExportation &modele)
{
    return {modele, modele.GetValeurs(base), TGestionCSS(base)};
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

void ModeleEdite::enregistrer(SourceRequetes &base) const
{
    Transaction t(base);
    valeurs.Enregistrer(t);
    TgestionModelExportation().SetCSS(t, modele.idProjet, modele.idModele, modele.idCss);
    t.valider();
}
