#include "results/site/tableauPages.h"

#include "results/site/facteursBloquants.h"
#include "results/site/requetes.h"

#include <QHash>

namespace {
// For each page, one link that leads to it from a page nearer to the home page, or from a redirect.
class TGestionnaireCacheAnalyseDeSiteCheminLink
{
public:
    TGestionnaireCacheAnalyseDeSiteCheminLink(SourceRequetes &base, const IdsRapport &ids)
    {
        for (TZeltoQuery q = base.Open(SQL_analyseSite::liens_des_chemins, valeursAudit(ids)); q.suivante();)
            m_parCible.insert(entier(q, "idd"), {entier(q, "ids"), q.texte("texte")});
    }

    QString Chemin(int idPage) const
    {
        constexpr int ClicsAuPlus = 1001;
        QStringList ancres;
        int clics = 0;
        for (auto lien = m_parCible.find(idPage); lien != m_parCible.end() && clics < ClicsAuPlus;
             lien = m_parCible.find(lien->source), ++clics)
            if (!lien->ancre.isEmpty()) // a redirect has none
                ancres << lien->ancre;
        return ancres.join(" > ");
    }

private:
    struct Lien
    {
        int source;
        QString ancre;
    };
    QHash<int, Lien> m_parCible;
};

EtatBalise etatBalise(const QString &code)
{
    return code == u"P" ? EtatBalise::Unique : code == u"D" ? EtatBalise::Dupliquee : EtatBalise::Manquante;
}
} // namespace

QList<PageDetaillee> ChargerTabAnalyseSite(SourceRequetes &base, const RapportSite &rapport)
{
    PreparerFacteursBloquants(base, rapport);
    const TGestionnaireCacheAnalyseDeSiteCheminLink chemins(base, rapport.ids);
    const Valeurs valeurs = valeursAudit(rapport.ids).fragment("ETATS", SQL_analyseSite::etats_des_pages);
    return lireLignes(base, SQL_analyseSite::toutes_les_pages, valeurs, [&](const TZeltoQuery &q) {
        const TAnalysePage page = TAnalysePage::lire(q);
        return PageDetaillee{page,
                             rapport.groupesDe(page.url),
                             q.texte("titre"),
                             q.texte("meta"),
                             q.texte("premierH1"),
                             etatBalise(q.texte("etatTitre")),
                             etatBalise(q.texte("etatMeta")),
                             etatBalise(q.texte("etatH1")),
                             entier(q, "nbLienCasse"),
                             entier(q, "nblsnof"),
                             chemins.Chemin(page.id),
                             q.texte("mcs")};
    });
}
