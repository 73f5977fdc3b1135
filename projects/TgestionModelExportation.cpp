#include "projects/TgestionModelExportation.h"

#include "querystores/SQL_exportation.h"
#include "resources/texts/VariableTextModelExport.h"

TgestionModelExportation::TgestionModelExportation(SourceRequetes &base, int idProjet, Genre genre)
{
    const QString type = typeModele(genre);
    TZeltoQuery modele =
        base.Open(SQL_exportation::modeles_du_projet, Valeurs().entier("IDPRJ", idProjet).texte("TYPE", type));
    while (modele.suivante())
        modelesProjet.append({idProjet, int(modele.entier("idu")), modele.texte("nomD"),
                              modele.date("datedernierexport"), modele.booleen("favoris"),
                              int(modele.entier("idcss"))});
    TZeltoQuery commun = base.Open(SQL_exportation::modeles_communs, Valeurs().texte("TYPE", type));
    while (commun.suivante())
        modelesCommuns.append({PROJET_SERVEUR, int(commun.entier("idu")),
                               remplir(commun.texte("nomD"), {{"MOD1", TexteNouveauModele::rapportSynthetique()},
                                                              {"MOD2", TexteNouveauModele::rapportDetaille()}}),
                               commun.date("datedernierexport"), false, int(commun.entier("idcss"))});
}

QString TgestionModelExportation::GetModel(int idProjet, int idModele) const
{
    for (const QList<TUnModelExportation> *modeles : {&modelesProjet, &modelesCommuns})
        for (const TUnModelExportation &modele : *modeles)
            if (modele.idProjet == idProjet && modele.idModele == idModele)
                return modele.nomModele;
    return {};
}
