#include "workbench/options/google/Tframe_compteWMT.h"

#include "collection/google/comptesStockes.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/browser/moduleNavigateur.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/travailler.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesSearchConsole.h"
#include "workbench/Atelier.h"
#include "workbench/options/champs.h"
#include "workbench/options/google/BarreComptes.h"
#include "workbench/options/google/Tpopup_compteWMT_paramCompte.h"
#include "workbench/setup/elements.h"

using Comptes = TAPIGoogleV3_GestionComptes;

Tframe_compteWMT::Tframe_compteWMT(Atelier &atelier)
    : PageOptions(atelier), pn_compte(new BarreComptes(ii_icone_crayon, TextesSearchConsole::modifier())),
      adv_site(new Grille), lb_sansApp(creerLabel(TextesSearchConsole::sansApp(), nullptr, 12, false, Couleur::Erreur)),
      lb_titreAssociez_desc(
          new TLabelHTML(TextesSearchConsole::etapes() + sansLiensVides(TextesSearchConsole::procedure()))),
      lb_titreAssociez_erreur(new TLabelHTML(TextesSearchConsole::malAssocie())),
      m_tableau(new TGestionnaireTableau(nullptr, adv_site, TableauBalises, false, this))
{
    corps->setContentsMargins(25, 16, 25, 16);
    corps->addWidget(rangee({creerImage(ii_icone_google, nullptr), creerTitre(TextesSearchConsole::titre())}));
    corps->addSpacing(6);
    auto *moities = new QHBoxLayout;
    moities->setSpacing(30);
    moities->addLayout(creerParametrage(), 1);
    moities->addLayout(creerInformation(), 1);
    corps->addLayout(moities, 1);

    adv_site->setCellule([this](int, int ligne) { return CustomCellDraw(adv_site->texte(0, ligne), CelluleTexte); });
    m_tableau->SetColonneExtensible(0);
    montrerSites();
    connect(adv_site, &Grille::redimensionnement, m_tableau, &TGestionnaireTableau::AjusterColonneExtensible);
    connect(pn_compte->zcb_compte_google, &TZeltoComboBox::OnSelectionChange, this, &Tframe_compteWMT::montrerSites);
    connect(pn_compte, &BarreComptes::ajouter, this, [this] { associerCompte(0); });
    connect(pn_compte, &BarreComptes::renouveler, this, &Tframe_compteWMT::associerCompte);
    connect(pn_compte, &BarreComptes::supprimer, this, &Tframe_compteWMT::supprimerCompte);
}

QLayout *Tframe_compteWMT::creerParametrage()
{
    auto *fond = new QWidget;
    StylerPanneau(fond, FondGrisClair);
    (new QHBoxLayout(fond))->addWidget(pn_compte);
    QLabel *lb_site = creerLabel(TextesSearchConsole::sites(), nullptr);
    lb_site->setWordWrap(true);
    lb_sansApp->setWordWrap(true);
    lb_sansApp->hide();

    auto *colonne = new QVBoxLayout;
    colonne->setSpacing(12);
    colonne->addWidget(creerLabel(TextesSearchConsole::comptes(), nullptr, 13, true));
    colonne->addWidget(fond);
    colonne->addWidget(lb_sansApp);
    colonne->addWidget(lb_site);
    colonne->addWidget(adv_site, 1);
    return colonne;
}

QLayout *Tframe_compteWMT::creerInformation()
{
    lb_titreAssociez_desc->setFont(PoliceArial(12));
    lb_titreAssociez_desc->SetCouleurTexte(Couleur::Texte);
    lb_titreAssociez_desc->SetMarges({24, 0, 0, 0});
    connect(lb_titreAssociez_desc, &TLabelHTML::OnAnchorClick, this, &ouvrirAdresse);
    lb_titreAssociez_erreur->setFont(PoliceArial(12));
    lb_titreAssociez_erreur->SetCouleurTexte(Couleur::Erreur);
    lb_titreAssociez_erreur->hide();

    auto *colonne = new QVBoxLayout;
    colonne->setSpacing(12);
    colonne->addWidget(
        rangee({creerImage(ii_icone_aide, nullptr), creerLabel(TextesSearchConsole::associez(), nullptr, 13, true)}));
    colonne->addWidget(lb_titreAssociez_desc);
    colonne->addWidget(lb_titreAssociez_erreur);
    colonne->addStretch();
    return colonne;
}

void Tframe_compteWMT::Charger()
{
    charger<Comptes>([base = atelier.base] { return Comptes(*base, Comptes::SearchConsole); },
                     [this](const Comptes &lus) {
                         m_comptes = lus;
                         if (!m_comptes.getCompte(compteSelectionne) && !m_comptes.comptes.isEmpty())
                             compteSelectionne = m_comptes.comptes.last().idgg;
                         pn_compte->remplir(m_comptes, compteSelectionne);
                         lb_sansApp->setVisible(!m_comptes.appReglee());
                         lb_titreAssociez_desc->setVisible(m_comptes.appReglee());
                         lb_titreAssociez_erreur->setVisible(m_comptes.UnCompteInvalide());
                         montrerSites();
                     });
}

void Tframe_compteWMT::montrerSites()
{
    compteSelectionne = pn_compte->selection();
    const TAPIGoogleV3_CompteGoogle *compte = m_comptes.getCompte(compteSelectionne);
    const QList<TAPIGoogleV3_siteWMT> sites = compte ? compte->sitesWMT : QList<TAPIGoogleV3_siteWMT>();
    m_tableau->DebutRemplissage();
    adv_site->vider();
    adv_site->setTaille(1, int(sites.size()) + 1);
    adv_site->setLignesFixes(1);
    adv_site->setColonnesFixes(0);
    adv_site->setTexte(0, 0, TexteComptesGoogle::sitesDisponibles());
    for (int rang = 0; rang < sites.size(); ++rang)
        adv_site->setTexte(0, rang + 1, sites[rang].url);
    m_tableau->FinRemplissage();
}

void Tframe_compteWMT::associerCompte(int idgg)
{
    if (!navigateurInstalle() || !m_comptes.appReglee())
        return emit associationFinie(false);
    m_popup = std::make_shared<Tpopup_compteWMT_paramCompte>(atelier.base, m_comptes, idgg);
    m_popup->Afficher(window(), [=, this](Tpopup_compteWMT_paramCompte::Issue issue) {
        compteSelectionne = idgg;
        Charger();
        const bool associe = issue == Tpopup_compteWMT_paramCompte::Associe;
        if (const QString raison = m_popup->sitesNonLus(); associe && !raison.isEmpty())
            surEcranNet(this, [this, avis = remplirHTML(TextesSearchConsole::sitesNonLus(), {{"RAISON", raison}})] {
                Tpopupmessage::AfficherMessage(window(), TextesSearchConsole::titre(), avis);
            });
        emit associationFinie(associe);
    });
}

void Tframe_compteWMT::supprimerCompte(int idgg)
{
    pn_compte->setEnabled(false);
    travaillerSansFermer(
        this, [base = atelier.base, idgg] { supprimerCompteSearchConsole(*base, idgg); },
        [this](bool reussi) {
            pn_compte->setEnabled(true);
            if (reussi)
                Charger();
        });
}
