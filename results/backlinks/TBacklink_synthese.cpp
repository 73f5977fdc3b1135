#include "results/backlinks/TBacklink_synthese.h"

#include "querystores/SQL_popularite.h"
#include "results/backlinks/releves.h"
#include "runtime/arrondis.h"

#include <algorithm>
#include <numeric>

TBacklink_synthese::TBacklink_synthese(SourceRequetes &base, const RapportLiens &rapport, int idRapport)
    : nbParSource(rapport.sites().size(), QList<qint64>(rapport.sources().size(), Rien)),
      moyenne(rapport.sites().size(), Rien), confirmes(rapport.sites().size())
{
    const Valeurs releve = valeursReleve(rapport.ids.projet, idRapport);
    for (TZeltoQuery q = base.Open(SQL_popularite::liens_annonces, releve); q.suivante();) {
        const int site = rapport.dataset.IndiceURL(q.entier("idurl"));
        const int source = rapport.dataset.IndiceOR(q.entier("idor")); // the one before may have asked others
        if (site < 0 || source < 0)
            continue;
        nbParSource[site][source] = q.entier("nb");
    }
    for (int site = 0; site < moyenne.size(); ++site) {
        QList<qint64> donnes = nbParSource[site];
        donnes.removeAll(Rien);
        if (!donnes.isEmpty())
            moyenne[site] = qint64(arrondir(std::accumulate(donnes.begin(), donnes.end(), 0.0) / donnes.size()));
    }
    for (TZeltoQuery q = base.Open(SQL_popularite::liens_confirmes, releve); q.suivante();)
        if (const int site = rapport.dataset.IndiceURL(q.entier("idsdest")); site >= 0)
            confirmes[site] = q.entier("nb");
}

std::optional<qint64> TBacklink_synthese::variation(const TBacklink_synthese &avant, int site, int colonne) const
{
    const qint64 nombre = nombres(site)[colonne], precedent = avant.nombres(site)[colonne];
    const auto donnee = [](qint64 liens) { return liens != Rien; };
    if (!donnee(nombre) || precedent <= 0 ||
        (colonne == nbParSource[site].size() &&
         !std::ranges::equal(nbParSource[site], avant.nbParSource[site], {}, donnee, donnee)))
        return std::nullopt;
    return nombre - precedent;
}
