#include "results/site/motsCles.h"

#include "collection/pages/CompteurMots.h"
#include "results/site/requetes.h"

static MotDuSite lireMot(const TZeltoQuery &q)
{
    return {entier(q, "idmc"),
            entier(q, "rang"),
            q.texte("mc"),
            entier(q, "poids"),
            entier(q, "densiteponderee"),
            entier(q, "occurences"),
            entier(q, "densite"),
            entier(q, "nbpage"),
            q.reel("prcpage")};
}

// By the rules that the group has now: they may have changed since the report was loaded.
static void calculerMots(Transaction &t, const RapportSite &rapport, int idGroupe)
{
    Valeurs valeurs = valeursGroupe(rapport, TousLesGroupes);
    if (idGroupe != TousLesGroupes) {
        TGestionUnGroupeURL groupe = *rapport.groupe(idGroupe);
        if (!groupe.RetenirRegles(t))
            return;
        valeurs = valeursGroupe(rapport, groupe);
    }
    t.ExecSQL(SQL_analyseSite::calculer_mots, valeurs.entier("IDG", idGroupe));
}

Extrait<MotDuSite> ChargerMotsClesSite(SourceRequetes &base, const RapportSite &rapport, int idGroupe,
                                       const Fenetre &fenetre, TriMots tri)
{
    static const char *const colonnes[] = {"rang",       "mc",      "poids",  "densiteponderee",
                                           "occurences", "densite", "nbpage", "prcpage"};
    QString recherche = CompteurMots::simplifier(fenetre.recherche).trimmed();
    if (recherche.isEmpty())
        recherche = fenetre.recherche.trimmed(); // signs alone, which no word has
    const int idTable = rapport.groupe(idGroupe) ? idGroupe : TousLesGroupes;
    const Valeurs valeurs = avecFenetre(valeursAudit(rapport.ids), fenetre.debut, TailleMotsCles)
                                .texte("TEXTE", recherche.replace(u'œ', "oe"))
                                .entier("IDG", idTable)
                                .brut("ORDBY", QString(colonnes[tri.cle]) + (tri.decroissant ? " DESC" : ""));
    calculerUneFois(base, rapport, MotsGardes, valeursAudit(rapport.ids).entier("IDG", idTable),
                    [&](Transaction &t) { calculerMots(t, rapport, idTable); });
    return {lireLignes(base, SQL_analyseSite::mots, valeurs, lireMot),
            lireNombre(base, SQL_analyseSite::compter_mots, valeurs)};
}

static PageDuMot lirePage(const TZeltoQuery &q)
{
    const double poids = q.reel("d"), total = q.reel("dtot");
    return {entier(q, "idp"),          q.texte("urlD"),
            arrondir(poids, 2),        total > 0 ? std::optional(partEnPourCent(poids, total)) : std::nullopt,
            arrondir(q.reel("lr"), 2), entier(q, "prof")};
}

Extrait<PageDuMot> ChargerPagesMotCle(SourceRequetes &base, const RapportSite &rapport, int idMot, int idGroupe,
                                      const Fenetre &fenetre)
{
    const Valeurs valeurs =
        avecFenetre(valeursGroupe(rapport, idGroupe), rapport, fenetre, TailleMotsCles).entier("IDM", idMot);
    return {lireLignes(base, SQL_analyseSite::pages_du_mot, valeurs, lirePage),
            lireNombre(base, SQL_analyseSite::compter_pages_du_mot, valeurs)};
}
