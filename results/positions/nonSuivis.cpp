#include "results/positions/nonSuivis.h"

#include "querystores/SQL_performance.h"

QSet<std::pair<int, int>> nonSuivis(SourceRequetes &base, int idProjet, const char *liste,
                                    const QList<qint64> &rapports, const QList<qint64> &parmi)
{
    QSet<std::pair<int, int>> trouves;
    TZeltoQuery ligne = base.Open(
        SQL_performance::non_suivis,
        Valeurs().entier("IDPROJ", idProjet).brut("LISTE", liste).entiers("RAPPORTS", rapports).entiers("IDS", parmi));
    while (ligne.suivante())
        trouves.insert({int(ligne.entier("idrapport")), int(ligne.entier("id"))});
    return trouves;
}

QSet<std::pair<int, int>> sitesNonSuivis(SourceRequetes &base, const TdatasetOR &dataset, const QList<qint64> &rapports)
{
    QList<qint64> sites;
    for (const TindUrl &site : dataset.urls)
        sites << site.id;
    return nonSuivis(base, dataset.idProjet, "url", rapports, sites);
}
