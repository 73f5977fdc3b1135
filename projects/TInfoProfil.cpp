#include "projects/TInfoProfil.h"

#include "projects/valeursIds.h"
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

void TInfoProfil::EnregistrerNbRapports(SourceRequetes &base) const
{
    const auto finis = std::count_if(rapports.begin(), rapports.end(),
                                     [](const TUnRapport &rapport) { return rapport.etat == EtatRapport::FINI; });
    base.ExecSQL(SQL_communs::ecrire_nombre_rapports, projetEtProfil(ids).entier("NBR", finis));
}
