#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"

// The texts of the internal links, most used first.
class PartieAncres : public PartieSite
{
public:
    explicit PartieAncres(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;

private:
    TableauResultats m_tableau;
};
