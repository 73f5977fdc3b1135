#include "workbench/setup/TFormOptionsProjet.h"

#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "controls/TZeltoTitreGraphique.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesGroupes.h"
#include "workbench/setup/elements.h"

#include <QLabel>
#include <QVBoxLayout>

TFormOptionsProjet::TFormOptionsProjet(std::shared_ptr<SourceRequetes> base, QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), m_base(std::move(base))
{
    resize(600, 230);
    LargeurMin = 600;
    HauteurMin = 230;
    setTitre(TextesGroupes::optionsProjet());
    setIcone(ii_icone_outils);

    auto *panneau = new QWidget(this);
    StylerPanneau(panneau, FondBlanc);
    cb_urlPrincipale2 = new TZeltoComboBox(panneau);
    bt_urlPrincipale = new TZeltoButton(TextesGroupes::bt_urlPrincipale(), ztb_normale, panneau);
    bt_urlPrincipale->SetAutoSize(true);
    connect(bt_urlPrincipale, &TZeltoButton::clicked, this, &TFormOptionsProjet::choisir);
    connect(cb_urlPrincipale2, &TZeltoComboBox::OnSelectionChange, this, &TFormOptionsProjet::permettre);
    auto *choix = new QVBoxLayout;
    choix->setContentsMargins(64, 12, 64, 12);
    choix->addWidget(creerLabel(TextesGroupes::choisirSite(), panneau));
    choix->addWidget(cb_urlPrincipale2);
    choix->addSpacing(6);
    choix->addWidget(bt_urlPrincipale, 0, Qt::AlignHCenter);
    auto *page = new QVBoxLayout(panneau);
    page->setContentsMargins(6, 6, 6, 6);
    page->addWidget(new TZeltoTitreGraphique(TextesGroupes::sitePrincipal(), ttg_gris, panneau));
    page->addLayout(choix);
    page->addStretch();
    setPanelContenu(panneau);
}

void TFormOptionsProjet::Afficher(QWidget *hote, int idProjet)
{
    m_options = {};
    remplir();
    travailler<TGestionOptionProjet>(
        this, [base = m_base, idProjet] { return TGestionOptionProjet(*base, idProjet); },
        [this](const TGestionOptionProjet *options) {
            if (options)
                m_options = *options;
            remplir();
        });
    AfficherCentre(hote);
}

void TFormOptionsProjet::remplir()
{
    cb_urlPrincipale2->Vider();
    for (const TOPUneURL &site : m_options.urls())
        cb_urlPrincipale2->AjouterItem(site.nomDomaine, site.id);
    cb_urlPrincipale2->SetIndex(0);
    cb_urlPrincipale2->SetValeur(m_options.proprietaire());
    permettre();
}

// Nothing is left to choose once the site is the main one.
void TFormOptionsProjet::permettre()
{
    const int choisi = cb_urlPrincipale2->GetValeur();
    bt_urlPrincipale->setEnabled(choisi != -1 && choisi != m_options.proprietaire());
}

void TFormOptionsProjet::choisir()
{
    bt_urlPrincipale->setEnabled(false);
    travaillerSansFermer<TGestionOptionProjet>(
        this,
        [options = m_options, base = m_base, id = cb_urlPrincipale2->GetValeur()]() mutable {
            options.SetProprietaire(*base, id);
            return options;
        },
        [this](const TGestionOptionProjet *options) {
            if (options)
                m_options = *options;
            permettre();
        });
}
