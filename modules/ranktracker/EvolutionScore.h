#pragma once

#include "modules/ranktracker/PartieVue.h"
#include "querystores/enregistrements.h"

class Grille;
class LibelleLien;
class PagesCourbes;
class QStackedWidget;
class TGestionnaireTableau;
class TGraphiqueEcran;
class TZeltoBTMultiple;
class TZeltoBandeauMessage;

// The score of each site against the report before, and over all reports as a chart. The breakdown takes the chart's
// place: the table stays.
class EvolutionScore : public PartieVue
{
public:
    EvolutionScore(TFrameTABPosit &ecran, TZeltoBTMultiple *bascule);

    void remplirFiltres(bool garder) override;
    Calcul calcul(bool garder) override;
    bool dependDe(Changement) const override { return true; }
    bool utiliseScores() const override { return true; }

    // Another chart under the same table, with its band and its banner.
    void ajouterGraphique(TGraphiqueEcran *graphique, QWidget *bande);
    void montrerGraphique(int index, bool rempli = true); // an empty one goes, with its band

    Grille *grille() const { return adv_scoreTab; }
    TGraphiqueEcran *graphique() const { return graph_score; }

protected:
    void surAffichage() override;

private:
    void afficherScore();
    void afficherGraphScore();
    void survoler(int serie, int point);
    QString texteSousTitre() const;

    Grille *adv_scoreTab;
    TGestionnaireTableau *m_tableau;
    TGraphiqueEcran *graph_score;
    QStackedWidget *m_graphiques, *m_bandes;
    TZeltoBandeauMessage *aide_ScoreRepartition;
    PagesCourbes *m_pages;
    TZeltoComboBox *cb_scoreOR, *cb_scoreGMC, *cb_GURL;
    TUnFiltre *m_filtreOR, *m_filtreGMC, *m_filtreGURL;

    TTabPositionnement_Score m_scores;
    QString meilleurScore;
};
