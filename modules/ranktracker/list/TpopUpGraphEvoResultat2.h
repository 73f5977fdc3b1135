#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/TpopUpModelGenerique.h"
#include "results/positions/TEvoPos.h"
#include "results/positions/TEvoPosGestionGraph.h"
#include "results/positions/TGAPEvoMC.h"

class GroupeRadio;
class QLabel;
class TGestionZoneFiltre;
class TGraphiqueEcran;
class TUnFiltre;
class TZeltoComboBox;

// One position over time, with the weekly visits, conversions or revenue of its keyword.
class TpopUpGraphEvoResultat2 : public TpopUpModelGenerique
{
    Q_OBJECT
public:
    explicit TpopUpGraphEvoResultat2(QWidget *proprietaire);
    ~TpopUpGraphEvoResultat2() override;

    // Shows at once; the curve follows.
    void Afficher(QWidget *hote, std::shared_ptr<SourceRequetes> base, const IdsRapport &rapport, int profondeur,
                  const TUneEvoPos &position);

    TGraphiqueEcran *graphique() const { return graphEvolution; }
    TLabelHTML *sousTitre() const { return lb_sousTitreNotoAnalyse; }

private:
    void construire();
    void Charger();
    void Redessiner();
    void disposer();

    std::shared_ptr<SourceRequetes> m_base;
    IdsRapport m_rapport;
    int m_profondeur = 100;
    TUneEvoPos m_position;
    TEvoPosGestionGraph m_courbe;
    QList<TGAUneEvoMC> m_semaines;
    DernierTravail m_lecture;

    QWidget *Panel_contenu, *TOP_popUpNotoAnalyse, *PanelGraph, *Panel_Filtre;
    TLabelHTML *lb_sousTitreNotoAnalyse;
    TGraphiqueEcran *graphEvolution;
    QLabel *m_message;
    std::unique_ptr<TGestionZoneFiltre> m_zoneFiltre;
    TUnFiltre *m_filtreMesure;
    GroupeRadio *rb_EvoAffichage;
    TZeltoComboBox *cb_evoPeriodeGraph2;
};
