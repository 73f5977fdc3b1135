#include "workbench/wizard/TformCreaProjetParamAnalyse.h"

#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/apparenceAnalyse.h"
#include "pictures/TIndexImages.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesAssistant.h"
#include "resources/texts/screens/TextesCadres.h"
#include "resources/texts/screens/TextesParametrage.h"
#include "resources/texts/screens/TextesPonctuation.h"
#include "workbench/setup/elements.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QSpinBox>

static QHBoxLayout *creerRangee(const QList<QWidget *> &elements, const QMargins &marges = {24, 14, 24, 14})
{
    auto *rangee = new QHBoxLayout;
    rangee->setContentsMargins(marges);
    for (QWidget *element : elements)
        rangee->addWidget(element);
    rangee->addStretch();
    return rangee;
}

TformCreaProjetParamAnalyse::TformCreaProjetParamAnalyse(const TGestionVJX &vjx, QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), m_vjx(vjx)
{
    LargeurMin = 450;
    setTypeFond(tpf_gris);
    auto *panneau = new QWidget(this);
    StylerPanneau(panneau, FondBlanc);

    pn_VJX = new QWidget(panneau);
    cb_VJX = new QCheckBox(TextesAssistant::utiliserVJX(), pn_VJX);
    auto *credits = new QVBoxLayout(pn_VJX);
    credits->setContentsMargins(0, 10, 0, 10);
    credits->addLayout(creerRangee({cb_VJX, creerImage(ii_localisable_logoVJX_17h, pn_VJX)}, {24, 0, 24, 0}));
    lb_cout = creerLabel(QString(), pn_VJX);
    credits->addLayout(creerRangee({lb_cout, creerImage(ii_localisable_logoVJX_15hRed, pn_VJX),
                                    creerLabel(TextesAssistant::parExecution(), pn_VJX)},
                                   {42, 0, 24, 0}));
    connect(cb_VJX, &QCheckBox::clicked, this, &TformCreaProjetParamAnalyse::AfficherPanneaux);

    pn_profondeur = new QWidget(panneau);
    ed_profondeur = creerProfondeur(pn_profondeur);
    pn_profondeur->setLayout(
        creerRangee({creerLabel(TextesParametrage::profondeur() + TextesPonctuation::deuxPoints(), pn_profondeur),
                     ed_profondeur, creerLabel(TextesAssistant::premiersResultats(), pn_profondeur)}));
    pn_profondeurVJX = creerLabel(TextesParametrage::troisPages(), panneau);
    pn_profondeurVJX->setContentsMargins(24, 14, 24, 14);
    pn_pr = new QWidget(panneau);
    cb_pr = new QCheckBox(TextesAssistant::pageRanks(), pn_pr);
    pn_pr->setLayout(creerRangee({cb_pr}));

    auto *bt_annuler = new TZeltoButton(TextesCadres::bt_annuler(), ztb_normale, panneau);
    auto *bt_sauver = new TZeltoButton(TextesAssistant::sauver(), ztb_normale, panneau);
    connect(bt_annuler, &TZeltoButton::clicked, this, &TformCreaProjetParamAnalyse::Fermer);
    connect(bt_sauver, &TZeltoButton::clicked, this, &TformCreaProjetParamAnalyse::sauver);
    auto *boutons = new QHBoxLayout;
    for (TZeltoButton *bouton : {bt_annuler, bt_sauver}) {
        bouton->SetAutoSize(true);
        boutons->addStretch();
        boutons->addWidget(bouton);
        boutons->addStretch();
    }
    auto *page = new QVBoxLayout(panneau);
    page->setContentsMargins(0, 10, 0, 10);
    page->setSpacing(0);
    for (QWidget *element : std::initializer_list<QWidget *>{pn_VJX, pn_profondeur, pn_profondeurVJX, pn_pr})
        page->addWidget(element);
    page->addStretch();
    QLabel *note = creerIndication(TextesAssistant::note(), panneau);
    note->setAlignment(Qt::AlignCenter);
    page->addWidget(note);
    page->addSpacing(8);
    page->addLayout(boutons);
    setPanelContenu(panneau);
}

void TformCreaProjetParamAnalyse::Afficher(QWidget *hote, Genre genre, bool avecVJX, std::function<void(bool)> sauve)
{
    m_genre = genre;
    m_sauve = std::move(sauve);
    const bool credits = m_vjx.actif && genre != Genre::NOT;
    lb_cout->setText(TextesAssistant::coute() + ' ' + QString::number(VJXParExecution));
    cb_VJX->setChecked(avecVJX);
    cb_pr->setChecked(RecupererPR);
    ed_profondeur->setRange(10, genre == Genre::LEAD ? 40 : 1000);
    ed_profondeur->setValue(genre == Genre::LEAD ? ProfondeurCONC : ProfondeurPERF);
    setIcone(apparenceAnalyse(genre).icone);
    setTitre(genre == Genre::LEAD  ? TexteAssistantProjet::optionsConcurrence()
             : genre == Genre::NOT ? TexteAssistantProjet::optionsPopularite()
                                   : TexteAssistantProjet::optionsPerformance());
    pn_VJX->setVisible(credits);
    AfficherPanneaux();
    HauteurMin = credits ? 290 : 225;
    ed_profondeur->selectAll();
    AfficherCentre(hote);
}

void TformCreaProjetParamAnalyse::AfficherPanneaux()
{
    const bool troisPages = m_vjx.actif && cb_VJX->isChecked() && m_genre != Genre::NOT;
    pn_profondeurVJX->setVisible(troisPages);
    pn_profondeur->setVisible(!troisPages && m_genre != Genre::NOT);
    pn_pr->setVisible(m_genre == Genre::NOT);
}

void TformCreaProjetParamAnalyse::sauver()
{
    if (m_genre == Genre::POS)
        ProfondeurPERF = ed_profondeur->value();
    else if (m_genre == Genre::LEAD)
        ProfondeurCONC = ed_profondeur->value();
    else
        RecupererPR = cb_pr->isChecked();
    if (m_sauve && !pn_VJX->isHidden()) // else nobody was asked
        m_sauve(cb_VJX->isChecked());
    Fermer();
}
