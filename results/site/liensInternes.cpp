#include "results/site/liensInternes.h"

#include "resources/texts/VariableTextAnas.h"
#include "results/site/requetes.h"
#include "runtime/text/singulier.h"

// The crawl leaves them; one of an older version didn't.
static void preparerAncres(SourceRequetes &base, const RapportSite &rapport)
{
    const Valeurs valeurs = valeursAudit(rapport.ids);
    calculerUneFois(base, rapport, AncresGardees, valeurs,
                    [&](Transaction &t) { t.ExecSQL(SQL_analyseSite::calculer_ancres, valeurs); });
}

SyntheseLiens ChargerSyntheseLiensInternes(SourceRequetes &base, const RapportSite &rapport)
{
    preparerAncres(base, rapport);
    TZeltoQuery q = base.Open(SQL_analyseSite::synthese_liens, valeursAudit(rapport.ids));
    q.suivante();
    const double pages = q.reel("pages");
    return {q.entier("liens"), q.entier("ancres"), q.entier("nofollow"),
            pages > 0 ? arrondir(q.reel("liens") / pages, 2) : 0};
}

QList<LigneSyntheseLiens> lignesSynthese(const SyntheseLiens &s)
{
    using T = struct VariableTextAnas::LiensInternes;
    const auto ligne = [](const QString &titre, double nombre, const QString &un, const QString &plusieurs) {
        return LigneSyntheseLiens{titre, nombre, auSingulier(nombre) ? un : plusieurs};
    };
    return {ligne(T::total(), s.liens, T::unLien(), T::nbLiens()),
            ligne(T::moyenne(), s.liensParPage, T::unLienParPage(), T::nbParPage()),
            ligne(T::ancres(), s.ancres, T::uneAncre(), T::nbAncres()),
            ligne(T::nofollow(), s.nofollow, T::nbNofollow(), T::nbNofollow())};
}

QList<AncreDuSite> ChargerAncres(SourceRequetes &base, const RapportSite &rapport, int limite)
{
    const Valeurs valeurs = valeursAudit(rapport.ids).entier("LIMIT", limite);
    preparerAncres(base, rapport);
    return lireLignes(base, SQL_analyseSite::ancres, valeurs, [](const TZeltoQuery &q) {
        return AncreDuSite{q.texte("ancre"), entier(q, "nbl"), entier(q, "nbps"), entier(q, "nbpd")};
    });
}

Extrait<PageDeLAncre> ChargerPagesAncre(SourceRequetes &base, const RapportSite &rapport, const QString &ancre,
                                        bool liees, const Fenetre &fenetre)
{
    const Valeurs valeurs = avecFenetre(valeursAudit(rapport.ids), rapport, fenetre, TaillePagesAncre)
                                .texte("ANCRE", ancre)
                                .brut("TYPE", liees ? "idd" : "ids");
    const auto lire = [](const TZeltoQuery &q) {
        return PageDeLAncre{entier(q, "idp"), q.texte("urlD"), entier(q, "etat"),
                            arrondir(std::max(q.reel("LRL"), 0.0), 2)};
    };
    return {lireLignes(base, SQL_analyseSite::pages_de_l_ancre, valeurs, lire),
            lireNombre(base, SQL_analyseSite::compter_pages_de_l_ancre, valeurs)};
}

QList<CibleNofollow> ChargerLiensNOF(SourceRequetes &base, const RapportSite &rapport, int limite)
{
    const Valeurs valeurs = valeursAudit(rapport.ids).entier("LIMIT", limite);
    return lireLignes(base, SQL_analyseSite::pages_avec_nofollow, valeurs, [](const TZeltoQuery &q) {
        return CibleNofollow{entier(q, "idp"), q.texte("urlD"), entier(q, "etat"), entier(q, "nbnf"), entier(q, "nbf")};
    });
}

Extrait<LienRecu> ChargerLiensNofollow(SourceRequetes &base, const RapportSite &rapport, int idPage, bool nofollow,
                                       const Fenetre &fenetre)
{
    const Valeurs valeurs = avecFenetre(valeursAudit(rapport.ids), rapport, fenetre, TailleLiensNofollow)
                                .entier("IDP", idPage)
                                .booleen("NOF", nofollow);
    const auto lire = [](const TZeltoQuery &q) {
        return LienRecu{entier(q, "idp"), q.texte("urlD"), entier(q, "etat"), q.texte("texte"), entier(q, "nb")};
    };
    return {lireLignes(base, SQL_analyseSite::liens_vers_la_page, valeurs, lire),
            lireNombre(base, SQL_analyseSite::compter_liens_vers_la_page, valeurs)};
}
