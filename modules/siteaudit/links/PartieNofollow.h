#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"

// The pages that receive nofollow links.
class PartieNofollow : public PartieSite
{
public:
    explicit PartieNofollow(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;

private:
    TableauResultats m_tableau;
};
