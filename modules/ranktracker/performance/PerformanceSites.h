#pragma once

#include "modules/ranktracker/PartiePositions.h"
#include "modules/ranktracker/TableauCases.h"

class TGAPPerformanceGlobal;
class TGraphiqueEcran;

// A row for each site, and the last year of one of them as a chart.
class PerformanceSites : public PartiePositions
{
public:
    explicit PerformanceSites(TFrameTABPosit &ecran);

    void remplirFiltres(bool garder) override;
    bool utiliseScores() const override { return true; }

protected:
    Calcul calcul() override;
    void surAffichage() override;

private:
    void afficherTableau();
    void afficherGraphique();

    TableauCases adv_PerfGlobale;
    TGraphiqueEcran *graph_PerfGlobale;
    TZeltoComboBox *cb_perfGlobalCumul2, *cb_perfGlobalSite2;
    GroupeRadio *rb_perfGlobalAffichage;
    std::shared_ptr<const TGAPPerformanceGlobal> perfGlobale;
};
