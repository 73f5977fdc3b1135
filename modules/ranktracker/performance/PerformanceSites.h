#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/ranktracker/PartiePositions.h"

class TGAPPerformanceGlobal;
class TGraphiqueEcran;

// A row for each site, and the last year of one of them as a chart.
class PerformanceSites : public PartiePositions
{
public:
    explicit PerformanceSites(TFrameTABPosit &ecran);

    void remplirFiltres(bool garder) override;
    bool utiliseScores() const override { return true; }
    Changements dependances() const override { return Changement::Trafic; }

protected:
    Calcul calcul() override;
    void surAffichage() override;

private:
    void afficherTableau();
    void afficherGraphique();

    TableauResultats adv_PerfGlobale;
    TGraphiqueEcran *graph_PerfGlobale;
    TZeltoComboBox *cb_perfGlobalCumul2, *cb_perfGlobalSite2;
    GroupeRadio *rb_perfGlobalAffichage;
    std::shared_ptr<const TGAPPerformanceGlobal> perfGlobale;
};
