#pragma once

#include "modules/ranktracker/performance/TableauPerformance.h"

class TGAPPerformanceSite;
class TpopUpPerformancePage2;

// A row for each page of one site; a click shows what ranks it, or sends it to the page audit.
class PerformancePages : public TableauPerformance
{
public:
    explicit PerformancePages(TFrameTABPosit &ecran);

protected:
    Calcul calcul() override;
    void ouvrir(const LignePerformance &ligne) override;

private:
    std::shared_ptr<const TGAPPerformanceSite> perfSite;
    QPointer<TpopUpPerformancePage2> m_popup;
};
