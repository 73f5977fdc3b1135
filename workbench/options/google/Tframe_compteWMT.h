#pragma once

#include "collection/google/TAPIGoogleV3_GestionComptes.h"
#include "workbench/options/PageOptions.h"

class BarreComptes;
class Grille;
class QLabel;
class TGestionnaireTableau;
class TLabelHTML;

// The page "Google Search Console": the linked accounts, and the sites of the selected one. It stores at once.
class Tframe_compteWMT : public PageOptions
{
    Q_OBJECT
public:
    explicit Tframe_compteWMT(Atelier &atelier);
    void Charger() override;

    // A new account for 0. Returns when the popup has closed: true when the account is stored.
    bool associerCompte(int idgg);

    BarreComptes *const pn_compte;
    Grille *const adv_site;
    QLabel *const lb_sansApp;
    TLabelHTML *const lb_titreAssociez_erreur;

private:
    QLayout *creerParametrage();
    QLayout *creerInformation();
    void montrerSites();
    void supprimerCompte(int idgg);

    TGestionnaireTableau *const m_tableau;
    TAPIGoogleV3_GestionComptes m_comptes{TAPIGoogleV3_GestionComptes::SearchConsole};
    int compteSelectionne = -1; // where it is none of the accounts, the last one shows
};
