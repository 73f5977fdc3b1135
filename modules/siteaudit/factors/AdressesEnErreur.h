#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"

// The targets of broken links, inside the site or outside.
class AdressesEnErreur : public PartieSite
{
public:
    explicit AdressesEnErreur(EcranDe<RapportSite> &ecran);

    // For the next time that it is shown.
    void choisirInternes();

protected:
    Calcul calcul() override;
    void remplirSansTravail() override;

private:
    TableauResultats adv_fbLienCasses;
    GroupeRadio *rb_fbLienCassesType;
};
