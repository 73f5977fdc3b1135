#include "results/site/requetes.h"

Valeurs valeursAudit(const IdsRapport &ids)
{
    return Valeurs().entier("IDPROJ", ids.projet).entier("IDANA", ids.profil);
}

Valeurs valeursGroupe(const RapportSite &rapport, int idGroupe)
{
    const TGestionUnGroupeURL *groupe = rapport.groupe(idGroupe);
    return groupe ? valeursGroupe(rapport, *groupe) : valeursAudit(rapport.ids).brut("COND", "");
}

Valeurs valeursGroupe(const RapportSite &rapport, const TGestionUnGroupeURL &groupe)
{
    Valeurs valeurs = valeursAudit(rapport.ids);
    valeurs.brut("COND", " AND (false ");
    for (const TRegleRegroupementURL &regle : groupe.regles)
        valeurs.fragment(
            "COND", SQL_analyseSite::ou_regle,
            Valeurs().texte("SITE", rapport.profil.url).texte("REGLE", regle.regle).entier("TYPE", regle.type));
    return valeurs.brut("COND", ")");
}

Valeurs avecFenetre(Valeurs valeurs, const Fenetre &fenetre, int taille)
{
    return valeurs.texte("TEXTE", fenetre.recherche).entier("OFFS", std::max(fenetre.debut, 0)).entier("LIMIT", taille);
}

void calculerUneFois(SourceRequetes &base, const RapportSite &rapport, const Enonce &dejaFait, const Valeurs &valeurs,
                     const std::function<void(Transaction &)> &calcul)
{
    const auto fait = [&](SourceRequetes &source) {
        TZeltoQuery q = source.Open(dejaFait, valeurs);
        return q.suivante() && q.booleen("fait");
    };
    if (fait(base))
        return;
    Transaction t(base);
    retenirCrawl(t, rapport.ids);
    // One lock for all three results: an export needs several, in the order of its model.
    t.Open(SQL_analyseSite::verrouiller_calculs, valeursAudit(rapport.ids));
    if (rapportTermine(t, rapport.ids) == rapport.ids.rapport && !fait(t))
        calcul(t);
    t.valider();
}

int lireNombre(SourceRequetes &base, const Enonce &enonce, const Valeurs &valeurs)
{
    TZeltoQuery q = base.Open(enonce, valeurs);
    return q.suivante() ? int(q.entier(0)) : 0;
}
