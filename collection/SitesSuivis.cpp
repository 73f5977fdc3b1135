#include "collection/SitesSuivis.h"

#include "runtime/text/AdressesWeb.h"

QString racineResultat(const QString &url)
{
    return RacineSite(url.toLower());
}

// Hosts of personal pages are known with http only.
static QString cleSite(const QString &url)
{
    const qsizetype p = url.indexOf("://");
    return RacineSite("http://" + (p < 0 ? url : url.mid(p + 3)).toLower()).mid(7);
}

void SitesSuivis::ajouter(int idurl, const QString &site)
{
    const QString cle = cleSite(site);
    if (cle.startsWith("*."))
        m_domaines.insert(cle.mid(2), m_domaines.value(cle.mid(2), idurl));
    else
        m_sites[cle].append({idurl, site});
}

QList<int> SitesSuivis::trouver(const QString &url) const
{
    QList<int> ids;
    const QString cle = cleSite(url);
    if (const auto sites = m_sites.constFind(cle); sites != m_sites.constEnd()) {
        const QString racine = RacineSite(url);
        const auto exact = std::find_if(sites->begin(), sites->end(),
                                        [&](const Site &site) { return RacineSite(site.adresse) == racine; });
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
