#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/site/RapportSite.h"

// How the pages of the site link to each other.
class VueLiensInternes : public VueModule
{
public:
    explicit VueLiensInternes(EcranDe<RapportSite> &ecran);

    void rapportCharge() override;

private:
    PartieVue *m_ancres;
};
