#include "workbench/setup/adressesSites.h"

#include "runtime/text/AdressesWeb.h"
#include "runtime/text/TexteOutils.h"

#include <QRegularExpression>

QString normaliserSite(const QString &saisie)
{
    QString site = SansParametres(sansMarques(saisie)).toLower();
    site.removeIf([](QChar c) { return c.isSpace(); });
    if (site.startsWith("www") || site.startsWith("*."))
        site.prepend("http://");
    if (EstHebergeurPerso(DomaineURL(site)))
        return RacineSitePerso(site);
    return site.count('/') > 2 ? DomaineURL(site) : site;
}

bool estSiteValide(const QString &site)
{
    static const QRegularExpression forme(
        R"(^\w+://(\*\.)?[\w\-.\p{M}\x{200C}\x{200D}]+\.[\w\-\p{M}]+\.?(:\d+)?(/.*)?$)",
        QRegularExpression::UseUnicodePropertiesOption);
    return forme.match(site).hasMatch();
}
