#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"

struct RepartitionPR;

// How many pages have each PageRank.
class PagesParPageRank : public PartieSite
{
    Q_OBJECT
public:
    explicit PagesParPageRank(EcranDe<RapportSite> &ecran);

    void remplirFiltres(bool garder) override;

signals:
    // Whether the report has PageRanks worth a look.
    void offerte(bool offerte);

protected:
    Calcul calcul() override;

private:
    void AfficherRepartitionPR(const RepartitionPR &repartition, int groupe);

    TableauResultats adv_repartitionPR;
};
