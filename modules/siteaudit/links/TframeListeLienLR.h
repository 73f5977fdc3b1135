#pragma once

#include "modules/siteaudit/PartieSite.h"

class ListePaginee;

// The pages of the site or of a group, by LinkRank.
class TframeListeLienLR : public PartieSite
{
public:
    explicit TframeListeLienLR(EcranDe<RapportSite> &ecran);
    void remplirFiltres(bool garder) override;

protected:
    Calcul calcul() override;
    void filtresRestaures() override;

private:
    void ChoisirGroupe();

    ListePaginee *m_liste;
};
