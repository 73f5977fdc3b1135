#include "modules/pageaudit/VueSynthese.h"

#include "charts/couleurs.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoHint.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/libelles.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/zones/TUnPanelContenu.h"
#include "modules/pageaudit/elements.h"
#include "modules/pageaudit/resumePage.h"
#include "moduleshell/views/EcranVues.h"
#include "moduleshell/views/bandeCopie.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesVues.h"

#include <QGridLayout>
#include <QLabel>
#include <QScrollArea>
#include <QScrollBar>

static constexpr int COLONNES = 3; // titles, URL 1, URL 2

VueSynthese::VueSynthese(EcranVues &ecran) : PartieDe(ecran, "VueSynthese"), m_defilement(new QScrollArea)
{
    auto *feuille = new QWidget;
    StylerPanneau(feuille, FondBlanc);
    m_grille = new QGridLayout(feuille);
    m_grille->setContentsMargins(10, 0, 10, 10);
    m_grille->setHorizontalSpacing(20);
    m_grille->setVerticalSpacing(6);
    m_grille->setColumnStretch(1, 1);
    for (const SectionResume &section : sectionsDuResume()) {
        if (m_grille->count() > 0)
            m_grille->setRowMinimumHeight(m_grille->rowCount(), 12);
        m_grille->addWidget(titreDeSection(section.titre, ii_icone_tableau), m_grille->rowCount(), 0, 1, COLONNES);
        ajouterTrait();
        for (const LigneResume &ligne : section.lignes)
            ajouterLigne(ligne);
    }
    m_grille->setRowStretch(m_grille->rowCount(), 1);
    m_defilement->setWidget(feuille);
    m_defilement->setWidgetResizable(true);
    m_defilement->setFrameShape(QFrame::NoFrame);
    m_defilement->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);

    QWidget *bande = bandeCopie(TextesVues::copierTableau(), [this] { CopierHTMLFragment(copieDuResume(rapport())); });
    bande->setFixedHeight(MargeBasGrille);
    auto *panneau = new QWidget;
    panneau->setObjectName("panel_Synthese");
    auto *disposition = new QVBoxLayout(panneau);
    disposition->setContentsMargins(0, 0, 0, 0);
    disposition->setSpacing(0);
    disposition->addWidget(m_defilement);
    disposition->addWidget(bande);
    ajouterContenu()->ajouterVueVide(panneau);
}

void VueSynthese::ajouterLigne(const LigneResume &ligne)
{
    const int rang = m_grille->rowCount();
    auto *titre = new QHBoxLayout;
    titre->setSpacing(6);
    titre->addStretch();
    if (!ligne.aide.isEmpty()) {
        auto *icone = creerImage(ii_icone_tableauAide);
        ecran().bulle().Attacher(icone, ligne.aide);
        titre->addWidget(icone);
    }
    auto *libelle = new QLabel(ligne.titre);
    libelle->setFont(PoliceArial(12, true));
    titre->addWidget(libelle);
    m_grille->addLayout(titre, rang, 0, Qt::AlignTop);

    for (int page = 0; page < 2; ++page) {
        auto *valeur = new TLabelHTML;
        valeur->setFont(PoliceArial(12));
        // The columns share the width equally, whatever they hold.
        QSizePolicy politique(QSizePolicy::Ignored, QSizePolicy::Preferred);
        politique.setHeightForWidth(true);
        valeur->setSizePolicy(politique);
        m_grille->addWidget(valeur, rang, page + 1);
        m_valeurs[page] += valeur;
    }
    ajouterTrait();
}

void VueSynthese::ajouterTrait()
{
    auto *trait = new QWidget;
    trait->setFixedHeight(1);
    trait->setAutoFillBackground(true);
    trait->setPalette(QPalette(Couleur::LigneTableau, Couleur::LigneTableau));
    m_grille->addWidget(trait, m_grille->rowCount(), 0, 1, COLONNES);
}

void VueSynthese::remplirSansTravail()
{
    for (int page = 0; page < 2; ++page) {
        const bool montree = page < rapport().size();
        const QStringList valeurs = montree ? valeursDuResume(rapport(), page) : QStringList();
        for (int i = 0; i < m_valeurs[page].size(); ++i) {
            m_valeurs[page][i]->SetHTMLText(valeurs.value(i));
            m_valeurs[page][i]->setVisible(montree);
        }
        m_grille->setColumnStretch(page + 1, montree);
    }
    m_defilement->verticalScrollBar()->setValue(0);
}
