#pragma once

#include "modules/ranktracker/PartiePositions.h"

class EvolutionScore;
class TGraphiqueEcran;

// What the score of one site, or of two, is made of.
class RepartitionScore : public PartiePositions
{
public:
    RepartitionScore(TFrameTABPosit &ecran, EvolutionScore &evolution);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override;
    bool utiliseScores() const override { return true; }
    QString sousTitre() const override; // that of the table above

    TGraphiqueEcran *graphique() const { return graph_scoreRepartition; }

protected:
    Calcul calcul() override;
    void surAffichage() override;

private:
    void proposerGroupe();

    EvolutionScore &m_evolution;
    TGraphiqueEcran *graph_scoreRepartition;
    GroupeRadio *rbg_graphRepartTypeRegroupe;
    TZeltoComboBox *cb_graphRepSite1_2, *cb_graphRepSite2_2;
    bool m_vide = false;
};
