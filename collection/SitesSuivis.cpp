#include "collection/SitesSuivis.h"

#include "runtime/text/AdressesWeb.h"

#include <QUrl>

QString racineResultat(const QString &url)
{
    return RacineSite(url.toLower());
}

// Users type "pâtisserie.fr", engines list "xn--ptisserie-b2a.fr".
static QString avecHoteASCII(QString url)
{
    const qsizetype schema = url.indexOf("://");
    qsizetype debut = schema < 0 ? 0 : schema + 3;
    if (QStringView(url).mid(debut).startsWith(u"*."))
        debut += 2;
    qsizetype fin = debut;
    bool ascii = true;
    for (; fin < url.size() && !QStringView(u"/:?#").contains(url[fin]); ++fin)
        ascii &= url[fin].unicode() < 128 && url[fin] != u'%';
    if (ascii)
        return url;
    const QByteArray hote = QUrl::toAce(QUrl::fromPercentEncoding(url.mid(debut, fin - debut).toUtf8()));
    return hote.isEmpty() ? url : url.replace(debut, fin - debut, QString::fromLatin1(hote));
}

// Hosts of personal pages are known with http only.
static QString cleSite(const QString &url)
{
    const qsizetype p = url.indexOf("://");
    return RacineSite("http://" + (p < 0 ? url : url.mid(p + 3)).toLower()).mid(7);
}

void SitesSuivis::ajouter(int idurl, const QString &adresse)
{
    const QString site = avecHoteASCII(adresse);
    const QString cle = cleSite(site);
    if (cle.startsWith("*."))
        m_domaines.insert(cle.mid(2), m_domaines.value(cle.mid(2), idurl));
    else
        m_sites[cle].append({idurl, site});
}

QList<int> SitesSuivis::trouver(const QString &adresse) const
{
    const QString url = avecHoteASCII(adresse);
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
