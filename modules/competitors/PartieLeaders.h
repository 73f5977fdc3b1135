#pragma once

#include "modules/competitors/BandeauLeaders.h"
#include "modules/competitors/TableauDetail.h"
#include "modules/competitors/TableauLeaders.h"
#include "moduleshell/views/PartieVue.h"

#include <QPointer>

class TFrameMessagePopUp;
class TGraphiqueEcran;
class TpopUpRegroupementDomaine2;

// Table, chart and detailed analysis: they share their filters and one job. The pages of the ticked sites are read only
// while their view is asked for.
class PartieLeaders : public PartieDe<RapportLeaders>
{
public:
    PartieLeaders(EcranVues &ecran, BandeauLeaders *bandeau);

    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return TousPoids | Changement::GroupesMC | Changement::DuModule; }

protected:
    Calcul calcul() override;
    void filtresRestaures() override { m_vueDemandee = m_vue; }

private:
    using Vue = BandeauLeaders::Vue;

    void construireGraphique();
    void construireFiltres();
    void reprendreCoches();
    void cocher(int id, const QString &nom, bool etat);
    void regrouper(int idGroupe);
    void demanderVue(Vue vue);
    void montrerClassement();
    void montrerVue();
    QString texteSousTitre() const;

    BandeauLeaders *const m_bandeau;
    TUnPanelContenu *const m_contenu; // its views stand in the order of Vue
    TableauLeaders m_tableau;
    TGraphiqueEcran *GraphikLeader2;
    std::optional<TableauDetail> m_detail;
    TZeltoComboBox *cb_LeadOR, *cb_LeadMC, *cb_nbSite, *cb_datePourEvo;
    QPointer<TFrameMessagePopUp> m_message;
    QPointer<TpopUpRegroupementDomaine2> m_regroupement;

    TgestionEvoLeaders m_evolution;
    SitesCoches m_coches;
    IdsRapport m_analyse; // whose sites are ticked
    Vue m_vue = Vue::Tableau, m_vueDemandee = Vue::Tableau;
};
