#pragma once

#include "collection/SitesSuivis.h"
#include "runtime/web/RequeteWeb.h"

struct LienTrouve
{
    int site; // the watched one that it leads to
    QString url, ancre;
    bool nofollow;
};

// What was found on a linking page.
struct PageLiante
{
    int nbl = 0;                  // all its links
    QList<LienTrouve> liens = {}; // those to a watched site other than the page's own, up to a few thousand

    // `nommee` is the address that the page was asked under, before any redirection.
    static PageLiante lire(const ReponseWeb &reponse, const QString &nommee, const SitesSuivis &sites);
    // A redirection is the page's one link. Without `liens` it leads to no other watched site.
    static PageLiante redirigee(const QString &cible, const QString &nommee, const SitesSuivis &sites);
};
