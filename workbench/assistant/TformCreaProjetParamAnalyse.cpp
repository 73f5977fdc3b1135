#include "workbench/assistant/TformCreaProjetParamAnalyse.h"

#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/images/TFormG.h"
#include "displaykit/apparenceAnalyse.h"
#include "projects/screens/elements.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/ecrans/TextesAssistant.h"
#include "resources/texts/ecrans/TextesCadres.h"
#include "resources/texts/ecrans/TextesParametrage.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QSpinBox>

static QLabel *creerLogo(int image, QWidget *parent)
{
    auto *logo = new QLabel(parent);
    logo->setPixmap(QPixmap::fromImage(FormG().getImage(image)));
    return logo;
}

static QHBoxLayout *creerRangee(QWidget *panneau, const QList<QWidget *> &elements)
{
    auto *rangee = new QHBoxLayout(panneau);
    rangee->setContentsMargins(24, 14, 24, 14);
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
    StylerPanneau(panneau, 0);

    pn_VJX = new QWidget(panneau);
    cb_VJX = new QCheckBox(TextesAssistant::utiliserVJX(), pn_VJX);
    auto *credits = new QGridLayout(pn_VJX);
    credits->setContentsMargins(24, 10, 24, 10);
    credits->setHorizontalSpacing(3);
    credits->addWidget(cb_VJX, 0, 0);
    credits->addWidget(creerLogo(ii_localisable_logoVJX_17h, pn_VJX), 0, 1);
    credits->addWidget(creerLabel(TextesAssistant::coute(), pn_VJX), 1, 0);
    credits->addWidget(creerLogo(ii_localisable_logoVJX_15hRed, pn_VJX), 1, 1);
    credits->addWidget(creerLabel(TextesAssistant::parExecution(), pn_VJX), 1, 2);
    credits->setColumnStretch(3, 1);
    connect(cb_VJX, &QCheckBox::clicked, this, &TformCreaProjetParamAnalyse::AfficherPanneaux);

    pn_profondeur = new QWidget(panneau);
    ed_profondeur = new QSpinBox(pn_profondeur);
    ed_profondeur->setSingleStep(10);
    creerRangee(pn_profondeur, {creerLabel(TextesParametrage::profondeur() + " :", pn_profondeur), ed_profondeur,
                                creerLabel(TextesAssistant::premiersResultats(), pn_profondeur)});
    pn_profondeurVJX = creerLabel(TextesParametrage::troisPages(), panneau);
    pn_profondeurVJX->setContentsMargins(24, 14, 24, 14);
    pn_pr = new QWidget(panneau);
    cb_pr = new QCheckBox(TextesAssistant::pageRanks(), pn_pr);
    creerRangee(pn_pr, {cb_pr});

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
    cb_VJX->setChecked(avecVJX);
    cb_pr->setChecked(RecupererPR);
    ed_profondeur->setRange(10, genre == Genre::LEAD ? 40 : 1000);
    ed_profondeur->setValue(genre == Genre::LEAD ? ProfondeurCONC : ProfondeurPERF);
    setIcone(apparenceAnalyse(genre).icone);
    setTitre(TexteAssistantProjet[genre == Genre::LEAD ? 17 : genre == Genre::NOT ? 16 : 15]);
    pn_VJX->setVisible(credits);
    AfficherPanneaux();
    HauteurMin = credits ? 290 : 225;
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
    if (m_sauve)
        m_sauve(cb_VJX->isChecked());
    Fermer();
}
