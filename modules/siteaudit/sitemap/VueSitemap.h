#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/site/RapportSite.h"

// Chooses the pages of an XML sitemap and writes it.
class VueSitemap : public VueModule
{
public:
    explicit VueSitemap(EcranDe<RapportSite> &ecran);
};
