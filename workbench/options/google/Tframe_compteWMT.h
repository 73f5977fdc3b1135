#pragma once

#include "collection/google/TAPIGoogleV3_GestionComptes.h"
#include "workbench/options/PageOptions.h"

class BarreComptes;
class Grille;
class QLabel;
class TGestionnaireTableau;
class TLabelHTML;
class Tpopup_compteWMT_paramCompte;

// The page "Google Search Console": the linked accounts, and the sites of the selected one. It stores at once.
class Tframe_compteWMT : public PageOptions
{
    Q_OBJECT
public:
    explicit Tframe_compteWMT(Atelier &atelier);
    void Charger() override;

    // A new account for 0. `associationFinie` follows.
    void associerCompte(int idgg);

    BarreComptes *const pn_compte;
    Grille *const adv_site;
    QLabel *const lb_sansApp;
    TLabelHTML *const lb_titreAssociez_desc; // the steps
    TLabelHTML *const lb_titreAssociez_erreur;

signals:
    void associationFinie(bool associe);

private:
    QLayout *creerParametrage();
    QLayout *creerInformation();
    void montrerSites();
    void supprimerCompte(int idgg);

    TGestionnaireTableau *const m_tableau;
    TAPIGoogleV3_GestionComptes m_comptes{TAPIGoogleV3_GestionComptes::SearchConsole};
    std::shared_ptr<Tpopup_compteWMT_paramCompte> m_popup;
    int compteSelectionne = -1; // where it is none of the accounts, the last one shows
};
