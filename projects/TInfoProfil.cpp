#include "projects/TInfoProfil.h"

#include "querystores/SQL_communs.h"

void TInfoProfil::Charger(SourceRequetes &base, const IdsRapport &profil)
{
    const Valeurs valeurs = Valeurs().entier("IDPROJ", profil.projet).entier("IDPROF", profil.profil);
    TZeltoQuery ligne = base.Open(SQL_communs::lire_profil, valeurs);
    TZeltoQuery rapport = base.Open(SQL_communs::rapports_du_profil, valeurs);
    ids = profil;
    if (ligne.suivante()) {
        nom = ligne.texte("nomD");
        prochain = ligne.date("prochain");
        modification = ligne.date("modification");
        profondeur = ligne.entier("profondeur");
    }
    rapports.clear();
    while (rapport.suivante())
        rapports.append(
            {int(rapport.entier("id")), rapport.date("date"), int(rapport.entier("prof")), rapport.texte("etat")});
}
