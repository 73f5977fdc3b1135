#include "results/positions/suivis.h"

#include "querystores/SQL_performance.h"

QSet<std::pair<int, int>> suivis(SourceRequetes &base, const IdsRapport &ids, const char *liste,
                                 const QList<qint64> &parmi)
{
    QSet<std::pair<int, int>> trouves;
    TZeltoQuery ligne = base.Open(SQL_performance::suivis, Valeurs()
                                                               .entier("IDPROJ", ids.projet)
                                                               .entier("IDPROFIL", ids.profil)
                                                               .brut("LISTE", liste)
                                                               .entiers("IDS", parmi));
    while (ligne.suivante())
        trouves.insert({int(ligne.entier("idrapport")), int(ligne.entier("id"))});
    return trouves;
}
