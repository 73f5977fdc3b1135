#include "workbench/setup/TFormGroupes2.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TFrameAttendre.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "workbench/setup/BandeOnglets.h"
#include "workbench/setup/TFrameGestionGroupesURL.h"
#include "workbench/setup/TframeGestionGroupesMC.h"

#include <QVBoxLayout>

TFormGroupes2::TFormGroupes2(std::shared_ptr<SourceRequetes> base, QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), m_base(std::move(base))
{
    resize(800, 575);
    LargeurMin = 800;
    HauteurMin = 575;
    setTitre(TexteGroupes::titre());
    setIcone(ii_icone_filtreGroupe);

    auto *panneau = new QWidget(this);
    StylerPanneau(panneau, FondBlanc);
    img_onglet = new BandeOnglets({{TexteGroupes::groupesMotsCles(), TexteGroupes::utiliteMotsCles()},
                                   {TexteGroupes::groupesPages(), TexteGroupes::utilitePages()}},
                                  panneau);
    frameGestionGroupesMC1 = new TframeGestionGroupesMC(m_base, panneau);
    FrameGestionGroupesURL1 = new TFrameGestionGroupesURL(m_base, panneau);
    connect(img_onglet, &BandeOnglets::choisi, this, &TFormGroupes2::montrer);
    auto *cadres = new QVBoxLayout;
    cadres->setContentsMargins(10, 10, 10, 10);
    cadres->addWidget(frameGestionGroupesMC1);
    cadres->addWidget(FrameGestionGroupesURL1);
    auto *page = new QVBoxLayout(panneau);
    page->setContentsMargins({});
    page->setSpacing(0);
    page->addWidget(img_onglet);
    page->addLayout(cadres, 1);
    setPanelContenu(panneau);

    // What is being stored may change what the modules must read.
    OnDemandeFermeture = [this](bool &autoriser) {
        autoriser =
            !enregistre() && frameGestionGroupesMC1->confirmerAbandon() && FrameGestionGroupesURL1->confirmerAbandon();
    };
    OnApresFermeture = [this] {
        if (frameGestionGroupesMC1->modifie())
            emit groupesModifies(MOTS_CLES_REGROUPES);
        if (FrameGestionGroupesURL1->modifie())
            emit groupesModifies(PAGES_REGROUPEES);
    };
}

bool TFormGroupes2::enregistre() const
{
    return !frameGestionGroupesMC1->isEnabledTo(panelContenu()) ||
           !FrameGestionGroupesURL1->isEnabledTo(panelContenu());
}

bool TFormGroupes2::aEnregistrer() const
{
    return enregistre() || frameGestionGroupesMC1->aEnregistrer() || FrameGestionGroupesURL1->aEnregistrer();
}

void TFormGroupes2::montrer(int onglet)
{
    img_onglet->SetCourant(onglet);
    frameGestionGroupesMC1->setVisible(onglet == MotsCles);
    FrameGestionGroupesURL1->setVisible(onglet == Pages);
}

void TFormGroupes2::Afficher(QWidget *hote, int idProjet, Onglet onglet)
{
    using Groupes = std::pair<TGestionMC, TGestionGroupesURL>;
    frameGestionGroupesMC1->Charger({});
    FrameGestionGroupesURL1->Charger({});
    montrer(onglet);
    auto *attente = new TFrameAttendre(this);
    panelContenu()->setEnabled(false);
    travailler<Groupes>(
        this,
        [base = m_base, idProjet] {
            return Groupes(TGestionMC(*base, idProjet, TexteGroupes::tous()),
                           TGestionGroupesURL(*base, idProjet, true));
        },
        [this, attente](const Groupes *groupes) {
            attente->Masquer();
            attente->deleteLater();
            panelContenu()->setEnabled(groupes);
            if (!groupes)
                return;
            frameGestionGroupesMC1->Charger(groupes->first);
            FrameGestionGroupesURL1->Charger(groupes->second);
        });
    QTimer::singleShot(0, attente,
                       [this, attente] { attente->Afficher(panelContenu(), TexteAttente::rafraichissement()); });
    AfficherCentre(hote);
}
