#include "results/backlinks/TBacklink_syntheseEvo.h"

#include "querystores/SQL_popularite.h"
#include "results/backlinks/releves.h"
#include "runtime/arrondis.h"

std::optional<double> TUnBacklink_syntheseEvo::valeur(CourbeLiens courbe, int site) const
{
    const double lue = valeurs[site][int(courbe)];
    return lue < 0 ? std::nullopt : std::optional(lue);
}

TBacklink_syntheseEvo::TBacklink_syntheseEvo(SourceRequetes &base, const RapportLiens &rapport)
{
    const int projet = rapport.ids.projet;
    const QList<std::array<double, 4>> sansValeurs(rapport.sites().size(), {-1, -1, -1, -1});
    QList<qint64> ids;
    for (const ReleveLiens &releve : lireReleves(base, projet, rapport.ids.rapport)) {
        if (!releve.fini)
            continue;
        if (!releve.calcule)
            verifierSynthese(base, projet, releve.id);
        ids << releve.id;
        rapports.append({releve.id, releve.date, sansValeurs});
    }
    TZeltoQuery q =
        base.Open(SQL_popularite::lire_historique, Valeurs().entier("IDPROJ", projet).entiers("RAPPORTS", ids));
    while (q.suivante())
        if (const int site = rapport.dataset.IndiceURL(q.entier("idurl")); site >= 0)
            rapports[ids.indexOf(q.entier("idrapport"))].valeurs[site] = {q.reel("totalliens"), q.reel("totalsites"),
                                                                          arrondir(q.reel("totallinkjuice"), 2),
                                                                          q.reel("nouveausite")};
    // The first report has nothing to compare with. Where older ones were deleted, it still knows its new links.
    if (!rapports.isEmpty())
        for (std::array<double, 4> &valeurs : rapports.first().valeurs)
            if (double &nouveaux = valeurs[int(CourbeLiens::NouveauxLiens)]; nouveaux == 0)
                nouveaux = -1;
}

bool TBacklink_syntheseEvo::aDesValeurs(CourbeLiens courbe) const
{
    return std::ranges::any_of(rapports, [courbe](const TUnBacklink_syntheseEvo &releve) {
        return std::ranges::any_of(releve.valeurs, [courbe](const auto &site) { return site[int(courbe)] >= 0; });
    });
}
