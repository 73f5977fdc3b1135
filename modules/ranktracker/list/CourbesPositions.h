#pragma once

#include "modules/ranktracker/PartiePositions.h"
#include "results/positions/TEvoPosGestionGraph.h"

class LibelleLien;
class PagesCourbes;
class QLabel;
class TGraphiqueEcran;
class TpopUpfiltrePositGraphEvo;

// Positions over time as a chart: keywords, engines or sites side by side.
class CourbesPositions : public PartiePositions
{
public:
    explicit CourbesPositions(TFrameTABPosit &ecran);
    ~CourbesPositions() override;

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return Changement::GroupesMC | Changement::Rapports; }
    bool preparee() const override { return true; }

    // The last rank that charts show.
    int profondeur() const;
    TGraphiqueEcran *graphique() const { return graphEvolutionPos; }

protected:
    Calcul calcul() override;
    void surAffichage() override;
    void filtresRestaures() override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    GenreCourbe genre() const;
    void proposerCourbes(bool garder);
    void montrerFiltres();
    void choisirCourbes();
    void dessiner();
    void placerAide();
    QString texteSousTitre() const;

    TGraphiqueEcran *graphEvolutionPos;
    QLabel *imgAide_graphEvoPos;
    PagesCourbes *m_pages;
    GroupeRadio *rb_evoRegroupementGraph;
    TZeltoComboBox *cb_evoGMCGraph2, *cb_evoURLGraph2, *cb_evoORGraph2, *cb_evoMCGraph2, *cb_evoPeriodeGraph2;
    QCheckBox *cb_evoEchelGraph;
    QSpinBox *ed_evoProfGraph;
    QLabel *lb_evoChoixORURLCGraph;
    LibelleLien *bt_evoChoixORURLCGraph;
    TUnFiltre *m_filtreChoix;
    QPointer<TpopUpfiltrePositGraphEvo> m_popup;

    QList<int> m_proposes;         // what there is to choose from
    TEvoPosGestionGraph m_choix;   // the curves that are wanted
    TEvoPosGestionGraph m_courbes; // those that are shown, with their ranks
};
