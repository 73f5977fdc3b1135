#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/site/RapportSite.h"

// "Structure du site": how the pages are spread over directories, depths, groups and PageRanks.
class VueStructureSite : public VueModule
{
public:
    explicit VueStructureSite(EcranDe<RapportSite> &ecran);
};
