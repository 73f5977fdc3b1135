/*
 * Declares the part of the rank tracker that draws ranks over time, with its filters, its help
 * image and its paging bar. It relies on `PartieVue` for the sequence: the base class starts the
 * job that `calcul` returns, and calls `surAffichage` once contents and filters are in place.
 */
#pragma once

#include "modules/ranktracker/PartieVue.h"
#include "results/positions/TEvoPosGestionGraph.h"

class LibelleLien;
class PagesCourbes;
class QLabel;
class TGraphiqueEcran;
class TpopUpfiltrePositGraphEvo;

// Positions over time as a chart: keywords, engines or sites side by side.
class CourbesPositions : public PartieVue
{
public:
    explicit CourbesPositions(TFrameTABPosit &ecran);
    ~CourbesPositions() override;

    void remplirFiltres(bool garder) override;
    // Called before the job starts, so the filters can be read here; the function it returns does
    // the work and gives back the step that displays it.
    Calcul calcul(bool garder) override;
    bool dependDe(Changement changement) const override { return changement == GroupesMC; }

    // The last rank that charts show.
    int profondeur() const;
    TGraphiqueEcran *graphique() const { return graphEvolutionPos; }

protected:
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
    void survoler(int serie, int point);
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
    // `montrerFiltre` takes one of these, not the list inside it.
    TUnFiltre *m_filtreChoix, *m_filtreGMC, *m_filtreURL, *m_filtreOR, *m_filtreMC;
    // Becomes null by itself when the popup is destroyed, so test it before use.
    QPointer<TpopUpfiltrePositGraphEvo> m_popup;

    TEvoPosGestionGraph m_choix;   // the curves that are wanted
    TEvoPosGestionGraph m_courbes; // those that are shown, with their ranks
};
