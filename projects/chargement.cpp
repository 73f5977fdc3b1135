#include "projects/chargement.h"

#include "querystores/SQL_communs.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "runtime/TGestionnaireLogKRVV4.h"

namespace {
Valeurs projetEtRapport(const IdsRapport &ids)
{
    return Valeurs().entier("IDPROJ", ids.projet).entier("IDRAP", ids.rapport);
}

void commencer(const IdsRapport &ids, TdatasetOR &dataset)
{
    dataset.Vider();
    dataset.idProjet = ids.projet;
    dataset.idRapport = ids.rapport;
}

void RecupereRapportURL(SourceRequetes &base, const IdsRapport &ids, const RefEnonce &enonce, TdatasetOR &dataset)
{
    try {
        TZeltoQuery site = base.Open(enonce, projetEtRapport(ids));
        while (site.suivante())
            dataset.urls.append({int(site.entier(0)), site.texte(1), site.booleen(2), int(site.entier(3))});
    } catch (const ErreurSQL &erreur) {
        // A report that seems to have no sites would end as a success without results.
        writeLog("Uloading.RecupereRapportURL -> Except ErreurSQL error raised, with message : " + erreur.texte());
        throw;
    }
}

void RecupereRapportMC(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset)
{
    TZeltoQuery mot = base.Open(SQL_communs::mots_cles_rapport, projetEtRapport(ids));
    while (mot.suivante())
        dataset.motsCles.append({int(mot.entier(0)), mot.texte(1), false, mot.entier(2), int(mot.entier(3))});
}

void RecupereRapportOR(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset)
{
    TZeltoQuery moteur = base.Open(SQL_communs::moteurs_rapport, projetEtRapport(ids));
    while (moteur.suivante()) {
        const QString nom = moteur.texte(1);
        dataset.moteurs.append(
            {int(moteur.entier(0)), nom.isEmpty() ? moteur.texte(3) : nom, false, int(moteur.entier(2))});
    }
}
} // namespace

void exigerRapport(SourceRequetes &base, const IdsRapport &ids)
{
    if (!base.Open(SQL_communs::profil_du_rapport, Valeurs().entier("IDP", ids.projet).entier("IDR", ids.rapport))
             .suivante())
        throw Erreur(TextesErreurs::rapportDisparu());
}

void Charger_Rapport(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset)
{
    commencer(ids, dataset);
    RecupereRapportMC(base, ids, dataset);
    RecupereRapportOR(base, ids, dataset);
    RecupereRapportURL(base, ids, SQL_communs::sites_rapport, dataset);
}

void ChargerPositions(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset)
{
    dataset.positions.clear();
    TZeltoQuery ligne = base.Open(SQL_communs::positions_rapport, projetEtRapport(ids));
    dataset.positions.reserve(ligne.nombre());
    while (ligne.suivante()) {
        TindPos position;
        position.position = ligne.entier(0);
        position.idor = ligne.entier(1);
        position.idmc = ligne.entier(2);
        position.idurl = ligne.entier(3);
        position.urldet = ligne.texte(4);
        position.titre = ligne.texte(5);
        dataset.positions.append(position);
    }
}

void Charger_RapportNoto(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset)
{
    commencer(ids, dataset);
    RecupereRapportURL(base, ids, SQL_communs::sites_rapport, dataset);
    RecupereRapportOR(base, ids, dataset);
}

void Charger_RapportProfil(SourceRequetes &base, const IdsRapport &ids, TdatasetOR &dataset)
{
    commencer(ids, dataset);
    RecupereRapportMC(base, ids, dataset);
    RecupereRapportOR(base, ids, dataset);
    if (ids.profil > 0)
        for (const RefEnonce &enonce :
             {SQL_communs::inscrire_sites_parmi_domaines, SQL_communs::retirer_domaines_disparus})
            base.ExecSQL(enonce, Valeurs().entier("IDPROJ", ids.projet).entier("IDPROFIL", ids.profil));
    RecupereRapportURL(base, ids, SQL_communs::sites_rapport_concurrence, dataset);
}

Tgroupe_ListeMC RecupererGroupesMC(SourceRequetes &base, const IdsRapport &ids)
{
    Tgroupe_ListeMC groupes;
    TZeltoQuery groupe =
        base.Open(ids.rapport == -1 ? SQL_communs::groupes_mots_cles : SQL_communs::groupes_mots_cles_rapport,
                  Valeurs().entier("IDPROJ", ids.projet).entier("IDRAPPORT", ids.rapport));
    while (groupe.suivante())
        groupes.append({int(groupe.entier(0)), groupe.texte(1)});
    return groupes;
}
