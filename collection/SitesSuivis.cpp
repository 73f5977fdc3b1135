#include "collection/SitesSuivis.h"

#include "runtime/text/AdressesWeb.h"
#include "runtime/text/ecritureAdresse.h"

QString racineResultat(const QString &url)
{
    return RacineSite(url.toLower());
}

void SitesSuivis::ajouter(int idurl, const QString &adresse)
{
    const QString cle = cleSite(adresse);
    if (cle.startsWith("*."))
        m_domaines.insert(cle.mid(2), m_domaines.value(cle.mid(2), idurl));
    else
        m_sites[cle].append({idurl, RacineSite(adresseSaisie(adresse))});
}

QList<int> SitesSuivis::trouver(const QString &adresse) const
{
    QList<int> ids;
    const QString cle = cleSite(adresse);
    if (const auto sites = m_sites.constFind(cle); sites != m_sites.constEnd()) {
        const auto exact = std::ranges::find(*sites, RacineSite(adresseSaisie(adresse)), &Site::racine);
        ids.append(exact == sites->end() ? sites->first().id : exact->id);
    }
    const QString hote = cle.section('/', 0, 0);
    for (qsizetype p = 0; !m_domaines.isEmpty();) {
        if (const auto domaine = m_domaines.constFind(hote.mid(p)); domaine != m_domaines.constEnd())
            ids.append(*domaine);
        p = hote.indexOf('.', p) + 1;
        if (p == 0)
            break;
    }
    return ids;
}
