#include "modules/pageaudit/TFrameAnalyseDePage.h"

#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TFrameAttendre.h"
#include "modules/pageaudit/TFrameChoixURL.h"
#include "modules/pageaudit/VueImages.h"
#include "modules/pageaudit/VueLiens.h"
#include "modules/pageaudit/VueStructure.h"
#include "modules/pageaudit/VueSynthese.h"
#include "modules/pageaudit/VueTexte.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesPage.h"
#include "resources/texts/screens/TextesVues.h"
#include "runtime/text/AdressesWeb.h"
#include "runtime/text/ecritureAdresse.h"

#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

namespace {
class Onglet : public VueModule
{
public:
    enum Offre { Toujours, SiLesPagesRepondent };

    Onglet(TFrameAnalyseDePage &ecran, const QString &titre, PartieVue *contenu, Offre offre = SiLesPagesRepondent)
        : VueModule(ecran, titre), m_ecran(ecran), m_offre(offre)
    {
        ajouterPartie(contenu);
    }

    bool offerte(bool) const override
    {
        return m_offre == Toujours ||
               std::ranges::all_of(*m_ecran.rapport(), [](const auto &page) { return page->repond(); });
    }

private:
    const TFrameAnalyseDePage &m_ecran;
    const Offre m_offre;
};
} // namespace

TFrameAnalyseDePage::TFrameAnalyseDePage(ServicesModule &services, QWidget *parent)
    : EcranDe(services, NomModulePage(), nullptr, nullptr, parent), m_saisie(new QLineEdit("http://")),
      m_choix(new TFrameChoixURL(m_pages, *this))
{
    ajouterAuDessus(m_choix);
    ajouterVue(new Onglet(*this, TextesPage::ongletSynthese(), new VueSynthese(*this), Onglet::Toujours));
    ajouterVue(new Onglet(*this, TextesPage::ongletStructure(), new VueStructure(*this)));
    ajouterVue(new Onglet(*this, TextesPage::ongletTexte(), new VueTexte(*this)));
    ajouterVue(new Onglet(*this, TextesPage::ongletLiens(), new VueLiens(*this)));
    ajouterVue(new Onglet(*this, TextesPage::ongletImages(), new VueImages(*this, m_pages)));
    setPanneauVide(creerPanneauVide());

    connect(m_choix, &TFrameChoixURL::choixChange, this, &TFrameAnalyseDePage::afficherPages);
    connect(&m_pages, &TGestionAnaPages::pageDemandee, this, &TFrameAnalyseDePage::afficherPages);
    connect(&m_pages, &TGestionAnaPages::pageRecue, this, &TFrameAnalyseDePage::afficherPages);
}

QWidget *TFrameAnalyseDePage::creerPanneauVide()
{
    auto *libelle = new QLabel(TextesPage::saisissezURL());
    libelle->setFont(PoliceArial(13, true));
    m_saisie->setObjectName("ed_ajoutURL");
    m_saisie->setFixedWidth(310);
    auto *bouton = new TZeltoButton(TextesPage::ajouter(), ztb_normale);
    const auto ajouter = [this] {
        m_saisie->setFocus(); // an address that is refused can be mended at once
        m_choix->ajouterURL(SansProtocoleRepete(m_saisie->text()));
    };
    connect(bouton, &TZeltoButton::clicked, this, ajouter);
    connect(m_saisie, &QLineEdit::returnPressed, this, ajouter);

    auto *boite = new QWidget;
    StylerPanneau(boite, FondGrisClair);
    EncadrerQuatreCotes(boite);
    auto *colonne = new QVBoxLayout(boite);
    colonne->setContentsMargins(45, 25, 45, 20);
    colonne->setSpacing(14);
    for (QWidget *controle : QWidgetList{libelle, m_saisie, bouton})
        colonne->addWidget(controle, 0, Qt::AlignHCenter);

    auto *panneau = new QWidget;
    auto *disposition = new QVBoxLayout(panneau);
    disposition->setContentsMargins(0, 30, 0, 0);
    disposition->addWidget(boite, 0, Qt::AlignHCenter | Qt::AlignTop);
    return panneau;
}

void TFrameAnalyseDePage::showEvent(QShowEvent *evenement)
{
    EcranDe::showEvent(evenement);
    if (!rapport())
        m_saisie->setFocus();
}

void TFrameAnalyseDePage::recevoir(const QString &adresse)
{
    m_choix->montrerURL(adresse);
}

void TFrameAnalyseDePage::afficherPages()
{
    if (m_pages.occupe()) {
        if (!m_attente)
            m_attente = new TFrameAttendre(this);
        return m_attente->Afficher(this, TextesVues::rafraichissement());
    }
    Comparaison pages;
    for (const QString &url : m_choix->choix())
        pages += m_pages.getPage(url);
    if (!pages.isEmpty() && (!rapport() || pages != *rapport()))
        remplacer(std::make_shared<const Comparaison>(pages));
    if (m_attente)
        m_attente->Masquer();
}

void TFrameAnalyseDePage::rapportMontre()
{
    services.SetTitre(adresseLisible(rapport()->first()->url()));
}
