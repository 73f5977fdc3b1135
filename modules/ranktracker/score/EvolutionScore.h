#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/ranktracker/PartiePositions.h"
#include "querystores/enregistrements.h"

class PagesCourbes;
class QStackedWidget;
class TGraphiqueEcran;
class TZeltoBTMultiple;
class TZeltoBandeauMessage;

// The score of each site against the report before, and over all reports as a chart. The breakdown takes the chart's
// place: the table stays.
class EvolutionScore : public PartiePositions
{
public:
    EvolutionScore(TFrameTABPosit &ecran, TZeltoBTMultiple *bascule);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return TousGroupes; }
    bool utiliseScores() const override { return true; }

    // Another chart under the same table, with its band and its banner.
    void ajouterGraphique(TGraphiqueEcran *graphique, QWidget *bande);
    void montrerGraphique(int index, bool rempli = true); // an empty one goes, with its band

    Grille *grille() const { return adv_scoreTab.grille; }
    TGraphiqueEcran *graphique() const { return graph_score; }

protected:
    Calcul calcul() override;
    void surAffichage() override;

private:
    void afficherScore();
    void afficherGraphScore();
    QString texteSousTitre() const;

    TableauResultats adv_scoreTab;
    TGraphiqueEcran *graph_score;
    QStackedWidget *m_graphiques, *m_bandes;
    TZeltoBandeauMessage *aide_ScoreRepartition;
    PagesCourbes *m_pages;
    TZeltoComboBox *cb_scoreOR, *cb_scoreGMC, *cb_GURL;

    TTabPositionnement_Score m_scores;
};
