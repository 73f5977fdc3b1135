#include "results/backlinks/TGestionTrouverLiens.h"

#include "querystores/SQL_popularite.h"
#include "results/backlinks/UBacklink.h"
#include "results/backlinks/releves.h"
#include "runtime/text/AdressesWeb.h"

TGestionTrouverLiens::TGestionTrouverLiens(SourceRequetes &base, const RapportLiens &rapport)
{
    const IdsRapport &ids = rapport.ids;
    const QHash<int, int> pageRanks = pageRanksDesSitesLiants(base, ids.projet, ids.rapport);
    TZeltoQuery q = base.Open(SQL_popularite::liens_par_site_liant, valeursReleve(ids.projet, ids.rapport));
    while (q.suivante()) {
        const int id = q.entier("id");
        if (m_sitesLiants.isEmpty() || m_sitesLiants.last().id != id)
            m_sitesLiants.append({id, URLSansProtocole(q.texte("nomdomaine")), pageRanks.value(id, PR_ATTENDU),
                                  QList<int>(rapport.sites().size())});
        if (const int site = rapport.dataset.IndiceURL(q.entier("idsdest")); site >= 0)
            m_sitesLiants.last().liens[site] = q.entier("nb");
    }
}

QList<TGestionTrouverLiensUnSiteLiant> TGestionTrouverLiens::Filtrer(const QList<ConditionLiens> &conditions) const
{
    QList<TGestionTrouverLiensUnSiteLiant> retenus;
    for (const TGestionTrouverLiensUnSiteLiant &liant : m_sitesLiants) {
        const auto remplie = [&](const ConditionLiens &condition) {
            return condition.genre == ConditionLiens::Desactive ||
                   (liant.liens.value(condition.site) > 0) == (condition.genre == ConditionLiens::AvecLien);
        };
        if (std::ranges::all_of(conditions, remplie))
            retenus << liant;
    }
    return retenus;
}
