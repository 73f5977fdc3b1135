#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/backlinks/analysis/colonnes.h"
#include "moduleshell/views/PartieVue.h"

class BandeauAnalyse;
class OngletDetail;
class QCheckBox;
class QLabel;
class TFrameNOTO;
class TGraphiqueEcran;
class TLabelHTML;
class TUneVueTableauImpliqueTab;
class TZeltoBandeauMessage;

// The two levels of the link analysis. The synthesis of all sites is read once; the detail of one site is a job for
// each tab, site and mode.
class AnalyseLiens : public PartieDe<RapportLiens>
{
public:
    // `avis` tells what could not be read; `aides` are the help banners of gained and lost links.
    AnalyseLiens(TFrameNOTO &ecran, BandeauAnalyse *bandeau, QLabel *avis, std::array<TZeltoBandeauMessage *, 2> aides);

    bool preparee() const override { return true; }
    void remplirFiltres(bool garder) override;
    void montrerTous(); // neither the gained ones nor the lost ones

protected:
    Calcul calcul() override;
    void surAffichage() override;

private:
    enum Niveau { Synthese, Detail, SansPrecedent };

    void construireSynthese(TUnPanelContenu *contenu);
    void construireDetail(TUnPanelContenu *contenu);
    ModeLiens mode() const;
    void ouvrir(std::optional<AxeLiens> axe);

    void afficherSynthese();
    void choisirMesure(const MesureLiens *mesure);

    void afficherDetail(const DemandeLiens &demande, const QList<GroupeLiens> &groupes);
    void choisirOnglet(int axe);
    void filtrerEntiers();
    void ouvrirLiens(int ligne);

    TFrameNOTO &m_ecran;
    BandeauAnalyse *m_bandeau;
    QLabel *m_avis;
    const std::array<TZeltoBandeauMessage *, 2> m_aides;
    TableauResultats m_synthese, m_rappel, m_detail;
    TGraphiqueEcran *m_graphique;
    TLabelHTML *m_titreGraphique, *m_titreDetail;
    QCheckBox *cb_analyseNouveaux;
    TUneVueTableauImpliqueTab *m_vueDetail = nullptr;
    std::array<OngletDetail *, 4> m_onglets{};

    Qualite m_qualite;
    ModeLiens m_aide = ModeLiens::Tous;            // whose help banner has a place
    MesureLiens::Id m_mesure = MesureLiens::Liens; // that the chart shows
    std::optional<AxeLiens> m_axe;                 // asked for; none: the synthesis
    DemandeLiens m_montre;                         // what the detail shows
    QList<GroupeLiens> m_groupes;
};
