#include "reporting/dialog/TpopupExportation.h"

#include "charts/couleurs.h"
#include "displaykit/LibelleLien.h"
#include "pictures/TIndexImages.h"
#include "reporting/dialog/TFrameChoixModelExport.h"
#include "reporting/dialog/TFrameListeModelesExport.h"
#include "reporting/editor/TpopupEditeurModel.h"
#include "reporting/outilsEcran.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/screens/TextesExport.h"

#include <QBoxLayout>
#include <QStackedLayout>

TpopupExportation::TpopupExportation(ContexteExport contexte, QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), m_contexte(std::move(contexte)),
      FrameChoixModelExport1(new TFrameChoixModelExport(m_contexte)),
      FrameListeModelesExport1(new TFrameListeModelesExport(m_contexte)), bt_modifierModel(new LibelleLien),
      lb_titre(creerLibelle({}, 12, true)), m_panneaux(new QStackedLayout)
{
    LargeurMin = 400;
    setTitre(TexteExportation::titre());
    setIcone(ii_icone_exporter);
    setTypeFond(tpf_exportVide);

    bt_modifierModel->setTextFormat(Qt::PlainText);
    bt_modifierModel->setCursor(Qt::PointingHandCursor);
    bt_modifierModel->setStyleSheet("text-decoration: underline; color: " + Couleur::Lien.name());
    auto *tete = new QHBoxLayout;
    tete->setContentsMargins(12, 12, 12, 8);
    tete->addWidget(lb_titre, 1);
    tete->addWidget(bt_modifierModel);
    auto *Panel_contenu = new QWidget;
    colorerFond(Panel_contenu, Qt::white);
    auto *colonne = new QVBoxLayout(Panel_contenu);
    colonne->setContentsMargins(0, 0, 0, 0);
    colonne->setSpacing(0);
    colonne->addLayout(tete);
    colonne->addLayout(m_panneaux, 1);
    m_panneaux->addWidget(FrameChoixModelExport1);
    m_panneaux->addWidget(FrameListeModelesExport1);
    setPanelContenu(Panel_contenu);

    connect(bt_modifierModel, &LibelleLien::clic, this, [this] { montrerPanneau(!listeMontree()); });
    connect(FrameListeModelesExport1, &TFrameListeModelesExport::editer, this, &TpopupExportation::editer);
    m_retour.setSingleShot(true);
    m_retour.callOnTimeout(this, [this] {
        montrerPanneau(true);
        if (m_hote)
            AfficherDroite(m_hote);
    });
}

TpopupExportation::~TpopupExportation()
{
    delete m_editeur;
}

void TpopupExportation::Afficher(QWidget *hote, const IdsRapport &ids)
{
    m_hote = hote;
    m_contexte.ids = ids;
    montrerPanneau(false);
    AfficherDroite(hote);
}

void TpopupExportation::modelesModifies(bool styles)
{
    if (!EstAffiche())
        return;
    if (!listeMontree())
        FrameChoixModelExport1->rechargerModeles();
    else if (!styles)
        FrameListeModelesExport1->ChargerModeles();
}

QWidget *TpopupExportation::premierFocus() const
{
    return m_panneaux->currentWidget();
}

bool TpopupExportation::listeMontree() const
{
    return m_panneaux->currentWidget() == FrameListeModelesExport1;
}

void TpopupExportation::montrerPanneau(bool liste)
{
    lb_titre->setText(liste ? TextesExport::lb_titre() : TextesExport::lb_choixMod());
    bt_modifierModel->setText(liste ? TextesExport::revenirAuChoix() : TextesExport::bt_modifierModel());
    m_panneaux->setCurrentIndex(liste ? 1 : 0);
    if (liste)
        FrameListeModelesExport1->AfficherListe();
    else
        FrameChoixModelExport1->ChargerModeles();
    premierFocus()->setFocus();
}

void TpopupExportation::editer(const TUnModelExportation &modele)
{
    const auto rendre = [modele, lien = m_contexte.lien] {
        lien.SignalerModification(LienModeles::Modele, modele.idProjet, modele.idModele);
    };
    patienter<ModeleEdite>(
        panelContenu(), TextesExport::enCours(),
        [modele, base = m_contexte.base] { return ModeleEdite::lire(*base, modele); },
        [=, this](const ModeleEdite *lu) {
            if (!lu || !EstAffiche()) { // also when a second click has come too late
                FrameListeModelesExport1->ChargerModeles();
                return rendre();
            }
            Fermer();
            m_editeur = new TpopupEditeurModel(m_contexte, *lu, m_hote);
            m_editeur->OnApresFermeture = [=, this] {
                rendre();
                m_editeur->deleteLater();
                m_retour.start(0);
            };
            m_editeur->Afficher(m_hote);
        });
}
