#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"

// Four figures about the internal links.
class PartieSyntheseLiens : public PartieSite
{
public:
    explicit PartieSyntheseLiens(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;

private:
    TableauResultats m_tableau;
};
