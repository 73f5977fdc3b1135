#include "workbench/setup/TpopupVJXResumer.h"

#include "charts/couleurs.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoTitreGraphique.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/libelles.h"
#include "displaykit/travailler.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesCredits.h"
#include "runtime/database/formatsSQL.h"
#include "workbench/setup/elements.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QScrollArea>

static constexpr int COLONNE = 150; // of the counts

void ecouterVJX(TGestionVJX &vjx, QObject *ecran, std::function<void()> fonction)
{
    fonction();
    vjx.AjouterFonctionRefresh([vivant = QPointer<QObject>(ecran), fonction = std::move(fonction)] {
        if (vivant)
            fonction();
    });
}

QWidget *creerLienVJX(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *parent)
{
    LibelleLien *lien = creerLien(TextesCredits::enSavoirPlus(), parent);
    QFont police = lien->font();
    police.setItalic(true);
    lien->setFont(police);
    QObject::connect(lien, &LibelleLien::clic, parent,
                     [&vjx, base = std::move(base), parent, popup = QPointer<TpopupVJXResumer>()]() mutable {
                         if (!popup)
                             popup = new TpopupVJXResumer(vjx, base, parent->window());
                         popup->Afficher(parent->window());
                     });
    return lien;
}

TpopupVJXResumer::TpopupVJXResumer(TGestionVJX &vjx, std::shared_ptr<SourceRequetes> base, QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire), m_vjx(vjx), m_base(std::move(base))
{
    resize(960, 650);
    LargeurMin = 960;
    HauteurMin = 650;
    setIcone(ii_localisable_logoVJX_14h);
    setTypeFond(tpf_petitGris);
    construire();
    ecouterVJX(vjx, this, [this] { Actualiser(); });
}

void TpopupVJXResumer::construire()
{
    auto *panneau = new QWidget(this);
    StylerPanneau(panneau, FondBlanc);
    lb_finPeriode = new TLabelHTML(panneau);
    lb_finPeriode->setFont(PoliceArial(13));
    auto *colonne = new TLabelHTML(TextesCredits::colonne(), panneau);
    colonne->setFont(PoliceArial(12));
    colonne->setFixedWidth(COLONNE + 50);
    auto *entete = new QHBoxLayout;
    entete->setContentsMargins(20, 4, 10, 4);
    entete->addWidget(creerImage(ii_icone_calendrier, panneau));
    entete->addWidget(lb_finPeriode, 1, Qt::AlignVCenter);
    entete->addWidget(colonne);

    auto *liste = new QWidget;
    StylerPanneau(liste, FondBlanc);
    m_lignes = new QVBoxLayout(liste);
    m_lignes->setContentsMargins({});
    m_lignes->setSpacing(2);
    auto *defilement = new QScrollArea(panneau);
    defilement->setFrameShape(QFrame::NoFrame);
    defilement->setWidgetResizable(true);
    defilement->setWidget(liste);

    auto *page = new QVBoxLayout(panneau);
    page->setContentsMargins({});
    page->addWidget(new TZeltoTitreGraphique(TextesCredits::titre(), ttg_rouge, panneau));
    page->addLayout(entete);
    page->addWidget(defilement, 1);
    page->addWidget(creerTotaux(panneau));
    setPanelContenu(panneau);
}

// Plan - used = balance - scheduled = expected balance.
QWidget *TpopupVJXResumer::creerTotaux(QWidget *panneau)
{
    const QString legendes[NOMBRE] = {TextesCredits::forfait(), TextesCredits::utilises(), TextesCredits::soldeReel(),
                                      TextesCredits::planifies(), TextesCredits::soldeTheorique()};
    auto *bas = new QWidget(panneau);
    StylerPanneau(bas, FondGrisClair);
    auto *rangee = new QHBoxLayout(bas);
    rangee->setContentsMargins(40, 8, 20, 8);
    rangee->setSpacing(15);
    for (int i = 0; i < NOMBRE; ++i) {
        if (i > 0)
            rangee->addWidget(creerLabel(i % 2 ? "-" : "=", bas, 18, true));
        m_totaux[i] = creerLabel({}, bas, 16, true);
        auto *colonne = new QVBoxLayout;
        colonne->addWidget(creerLabel(legendes[i], bas));
        colonne->addWidget(m_totaux[i]);
        rangee->addLayout(colonne, 1);
    }
    return bas;
}

void TpopupVJXResumer::Afficher(QWidget *hote)
{
    travailler<ProjetsProgrammes>(
        this, [base = m_base, fin = SQLVersDateHeure(m_vjx.finPeriode)] { return VJX_ProjetsProgrammes(*base, fin); },
        [this](const ProjetsProgrammes *lus) {
            m_projets = lus ? *lus : ProjetsProgrammes{.total = -1}; // unknown
            remplirLignes();
        });
    AfficherCentre(hote);
}

void TpopupVJXResumer::Actualiser()
{
    const QDateTime fin = SQLVersDateHeure(m_vjx.finPeriode);
    lb_finPeriode->SetHTMLText(fin.isValid()
                                   ? remplirHTML(TexteVJX::renouvellement(), {{"DATE", fin.toString("dd/MM/yyyy")}})
                                   : TextesCredits::trenteJours());
    const int theorique = m_vjx.SoldeFinPeriode(0);
    const int valeurs[NOMBRE] = {m_vjx.forfait, m_vjx.forfait - m_vjx.solde, m_vjx.solde,
                                 m_vjx.programmesPoste + m_vjx.programmesAutres, theorique};
    for (int i = 0; i < NOMBRE; ++i)
        m_totaux[i]->setText(QString::number(valeurs[i]));
    const QColor vert(Couleur::Succes), rouge(Couleur::Erreur);
    colorer(m_totaux[SOLDE], m_vjx.solde > 0 ? vert : rouge);
    colorer(m_totaux[THEORIQUE], m_vjx.solde <= 0 ? rouge : theorique < 0 ? QColor("#FF8800") : vert);
    remplirLignes();
}

void TpopupVJXResumer::remplirLignes()
{
    while (QLayoutItem *item = m_lignes->takeAt(0)) {
        delete item->widget();
        delete item;
    }
    const auto ajouter = [this](const QString &nom, int nombre, bool poste) {
        auto *ligne = new QWidget;
        ligne->setFixedHeight(poste ? 44 : 32);
        ligne->setAutoFillBackground(true);
        ligne->setPalette(QPalette(QColor(poste ? "#F9F9F9" : "#FFFFFF")));
        const QString texte = nombre == 0 ? "-" : nombre < 0 ? TexteVJX::inconnue() : QString::number(nombre);
        QLabel *lb_nombre = creerLabel(texte, ligne, poste ? 19 : 16, true, Couleur::Succes);
        lb_nombre->setFixedWidth(COLONNE);
        lb_nombre->setIndent(16);
        lb_nombre->setAutoFillBackground(true);
        QPalette palette = lb_nombre->palette();
        palette.setColor(QPalette::Window, QColor(poste ? "#F3F5F1" : "#F9FBF7"));
        lb_nombre->setPalette(palette);
        QLabel *lb_nom = creerLabel({}, ligne, poste ? 16 : 14, true);
        lb_nom->setTextFormat(Qt::PlainText);
        lb_nom->setText(nom);
        auto *rangee = new QHBoxLayout(ligne);
        rangee->setContentsMargins(poste ? 16 : 40, 0, 60, 0);
        rangee->addWidget(creerImage(poste ? ii_icone_poste : ii_icone_projet, ligne));
        rangee->addWidget(lb_nom, 1);
        rangee->addWidget(lb_nombre);
        m_lignes->addWidget(ligne);
    };
    ajouter(TexteVJX::votrePoste(), m_projets.total, true);
    for (const TProjetInfoVJX &projet : m_projets.projets)
        ajouter(projet.nom, projet.nbProgrammes, false);
    for (const TgestionVJXAutreMachine &poste : m_vjx.autresPostes)
        ajouter(poste.nom, poste.nbProgrammes, true);
    m_lignes->addStretch();
}
