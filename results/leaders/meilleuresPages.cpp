#include "results/leaders/meilleuresPages.h"

#include "runtime/arrondis.h"
#include "runtime/text/AdressesWeb.h"

static QString cheminPage(const QString &adresse, const QString &site)
{
    const QString page = pageDansSite(adresse);
    return sansWww(cleSite(adresse)) == sansWww(cleSite(site)) && page.startsWith('/') ? '.' + page : adresse;
}

QList<TAnacGroupe> chargerMeilleuresPages(SourceRequetes &base, const RapportLeaders &rapport,
                                          const QList<TEvoLeader> &leaders, const FiltreLeaders &filtre)
{
    QList<int> ids;
    for (const TEvoLeader &leader : leaders)
        ids << leader.id;
    const QHash<int, QList<PageNotee>> notees = noterPages(base, rapport, ids, filtre);

    QList<TAnacGroupe> groupes;
    for (const TEvoLeader &leader : leaders) {
        const QList<PageNotee> pages = notees.value(leader.id);
        double somme = 0;
        for (const PageNotee &page : pages)
            somme += page.score;
        TAnacGroupe groupe{leader};
        for (const PageNotee &page : pages)
            groupe.pages.append({page.adresse, cheminPage(page.adresse, leader.site),
                                 somme > 0 ? QString::number(arrondir(leader.indice * page.score / somme)) : "-"});
        groupes << groupe;
    }
    std::stable_sort(groupes.begin(), groupes.end(), [](const TAnacGroupe &a, const TAnacGroupe &b) {
        return std::pair(a.rang == 0, a.rang) < std::pair(b.rang == 0, b.rang);
    });
    return groupes;
}
