#pragma once

#include "modules/ranktracker/PartiePositions.h"
#include "results/positions/IntervalleSynthese.h"
#include "results/positions/TNbPosGestionGraph.h"

class TGraphiqueEcran;

// One column of the counts over time, a curve for each site.
class CourbesNombres : public PartiePositions
{
public:
    explicit CourbesNombres(TFrameTABPosit &ecran);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return Changement::GroupesMC | Changement::Rapports; }

protected:
    Calcul calcul() override;

private:
    void offrirColonnes(const IntervallesSynthese &colonnes, int choisie);
    void dessiner();
    QString texteSousTitre() const;

    TGraphiqueEcran *graphNbPosition;
    PagesCourbes *m_pages;
    TZeltoComboBox *cb_nbposgraphIndice2, *cb_nbposgraphGMC2, *cb_nbposgraphOR2, *cb_nbposgraphPeriode2;
    IntervallesSynthese m_colonnes; // what the values of the first list stand for
    TNbPosGestionGraph m_nombres;
};
