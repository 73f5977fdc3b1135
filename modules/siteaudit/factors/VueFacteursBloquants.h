#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/site/RapportSite.h"

// "Facteurs bloquants": missing and repeated tags, broken links.
class VueFacteursBloquants : public VueModule
{
public:
    explicit VueFacteursBloquants(EcranDe<RapportSite> &ecran);
};
