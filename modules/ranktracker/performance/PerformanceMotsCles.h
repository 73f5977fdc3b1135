#pragma once

#include "modules/ranktracker/performance/TableauPerformance.h"

class TGAPPerformanceMC;
class TpopUpPerformanceMC2;

// A row for each keyword of one site; a click shows it engine by engine.
class PerformanceMotsCles : public TableauPerformance
{
public:
    explicit PerformanceMotsCles(TFrameTABPosit &ecran);

protected:
    Calcul calcul() override;
    void ouvrir(const LignePerformance &ligne) override;

private:
    std::shared_ptr<const TGAPPerformanceMC> perfMC;
    QPointer<TpopUpPerformanceMC2> m_popup;
};
