#pragma once

#include "collection/crawler/ReglesAdresses.h"
#include "collection/crawler/Telechargeur.h"

// The first questions to a site. Both throw IncidentAudit when it can't be audited now.

// The rules of robots.txt at this address; none when the audit doesn't obey them.
ReglesRobots lireRobots(Telechargeur &web, const TProfilsAnalyseSite &profil, const Adresse &site);

struct SiteTrouve
{
    Adresse site; // with the scheme, host and port that its home page leads to
    ReglesRobots robots;
};
SiteTrouve trouverSite(Telechargeur &web, const TProfilsAnalyseSite &profil, const Adresse &site);
