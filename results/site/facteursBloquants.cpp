#include "results/site/facteursBloquants.h"

#include "results/site/requetes.h"

void PreparerFacteursBloquants(SourceRequetes &base, const RapportSite &rapport)
{
    const Valeurs valeurs = valeursAudit(rapport.ids).fragment("ETATS", SQL_analyseSite::etats_des_pages);
    calculerUneFois(base, rapport, FacteursGardes, valeurs,
                    [&](Transaction &t) { t.ExecSQL(SQL_analyseSite::calculer_facteurs, valeurs); });
}

SyntheseBalises FBSynthese(SourceRequetes &base, const RapportSite &rapport)
{
    TZeltoQuery q = base.Open(SQL_analyseSite::synthese_balises, valeursAudit(rapport.ids));
    q.suivante();
    const int pages = entier(q, "pages");
    const auto balise = [&](const char *sans, const char *repetees, int total) {
        const int manquantes = entier(q, sans), dupliquees = entier(q, repetees);
        return SyntheseBalise{manquantes, dupliquees, partEnPourCent(manquantes, pages),
                              partEnPourCent(dupliquees, total)};
    };
    return {pages,
            {balise("sansTitre", "titresRepetes", pages), balise("sansMeta", "metasRepetees", pages),
             balise("sansH1", "h1Repetes", entier(q, "h1"))}};
}

int FBLigneCompte(SourceRequetes &base, const RapportSite &rapport)
{
    return lireNombre(base, SQL_analyseSite::compter_liens_casses, valeursAudit(rapport.ids));
}

QList<TFBUnePagesAbsentes> FBPagesAbsentes(SourceRequetes &base, const RapportSite &rapport, Balise balise, int limite)
{
    static const char *const colonnes[] = {"btitre", "bmeta", "bh1"};
    const Valeurs valeurs = valeursAudit(rapport.ids).brut("BALISE", colonnes[int(balise)]).entier("LIMIT", limite);
    return lireLignes(base, SQL_analyseSite::pages_sans_balise, valeurs, [](const TZeltoQuery &q) {
        return TFBUnePagesAbsentes{
            entier(q, "idp"), q.texte("urlD"), {q.booleen("btitre"), q.booleen("bmeta"), q.booleen("bh1")}};
    });
}

QList<TexteRepete> FBRegroupementsBalise(SourceRequetes &base, const RapportSite &rapport, Balise balise, int limite)
{
    static const char *const colonnes[] = {"titre", "meta", "h1"};
    const Valeurs valeurs = valeursAudit(rapport.ids)
                                .brut("TABLE", balise == Balise::H1 ? "duplicateh1" : "duplicatetitremeta")
                                .brut("COLONNE", colonnes[int(balise)])
                                .entier("LIMIT", limite);
    return lireLignes(base, SQL_analyseSite::textes_repetes, valeurs, [](const TZeltoQuery &q) {
        return TexteRepete{q.texte("regroupement"), entier(q, "nb")};
    });
}

QList<AdresseEnErreur> FBListeURL(SourceRequetes &base, const RapportSite &rapport, bool externes, int limite)
{
    const Valeurs valeurs = valeursAudit(rapport.ids)
                                .brut("LIENS", externes ? "link_ext" : "link")
                                .brut("CIBLES", externes ? "pageext" : "page")
                                .entier("LIMIT", limite);
    return lireLignes(base, SQL_analyseSite::adresses_en_erreur, valeurs, [](const TZeltoQuery &q) {
        return AdresseEnErreur{entier(q, "idp"), q.texte("urlD"), entier(q, "nb")};
    });
}
