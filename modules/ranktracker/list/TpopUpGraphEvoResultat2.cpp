#include "modules/ranktracker/list/TpopUpGraphEvoResultat2.h"

#include "controls/GroupeRadio.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionZoneFiltre.h"
#include "modules/ranktracker/list/infoBullePosition.h"
#include "modules/ranktracker/listes.h"
#include "moduleshell/views/bandeCopie.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "resources/texts/screens/TextesVues.h"
#include "results/positions/graphiques.h"
#include "runtime/text/ecritureAdresse.h"

#include <QLabel>

TpopUpGraphEvoResultat2::TpopUpGraphEvoResultat2(QWidget *proprietaire) : TpopUpModelGenerique(proprietaire)
{
    construire();
    setTitre(VariableText::Periode::evolutionPosition());
    setTypeFond(tpf_blanc);
    setPanelContenu(Panel_contenu);
    LargeurMin = 700;
    HauteurMin = 400;
    OnAffichage = [this] { disposer(); };
}

TpopUpGraphEvoResultat2::~TpopUpGraphEvoResultat2() = default;

void TpopUpGraphEvoResultat2::construire()
{
    Panel_contenu = new QWidget;
    Panel_contenu->setAutoFillBackground(true);
    Panel_contenu->setPalette(QPalette(Qt::white));
    TOP_popUpNotoAnalyse = new QWidget(Panel_contenu);
    lb_sousTitreNotoAnalyse = new TLabelHTML(TOP_popUpNotoAnalyse);
    StylerPanel(TOP_popUpNotoAnalyse, lb_sousTitreNotoAnalyse);

    PanelGraph = new QWidget(Panel_contenu);
    graphEvolution = new TGraphiqueEcran(PanelGraph);
    graphEvolution->setInfoBulle(
        [this](const TGraphiqueEcran::Survol &sous) { return infoBullePosition(sous, m_profondeur, false); });
    QWidget *bande = bandeCopie(graphEvolution);
    bande->setParent(PanelGraph);
    SetVueGraph(PanelGraph, graphEvolution, bande);
    m_message = new QLabel(PanelGraph);
    m_message->setTextFormat(Qt::RichText);
    m_message->setWordWrap(true);
    m_message->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    m_message->hide();

    Panel_Filtre = new QWidget(Panel_contenu);
    m_zoneFiltre = std::make_unique<TGestionZoneFiltre>(Panel_Filtre);
    connect(m_zoneFiltre.get(), &TGestionZoneFiltre::largeurChangee, this, &TpopUpGraphEvoResultat2::disposer);
    TUnPanelFiltre *page = m_zoneFiltre->AjouterPanel(new QWidget);
    rb_EvoAffichage =
        new GroupeRadio({TextesPositions::MesuresAnalytics::visites(), TextesPositions::MesuresAnalytics::conversions(),
                         TextesPositions::MesuresAnalytics::revenus()});
    m_filtreMesure = page->AjouterFiltre({.titre = new QLabel(TextesPositions::afficher()), .radio = rb_EvoAffichage});
    connect(rb_EvoAffichage, &GroupeRadio::OnClick, this, &TpopUpGraphEvoResultat2::Redessiner);
    cb_evoPeriodeGraph2 = new TZeltoComboBox;
    for (const Choix &periode : choixPeriodes())
        cb_evoPeriodeGraph2->AjouterItem(periode.libelle, periode.valeur);
    page->AjouterFiltre({.titre = new QLabel(TextesPositions::periodeAfficher()), .combo = cb_evoPeriodeGraph2});
    connect(cb_evoPeriodeGraph2, &TZeltoComboBox::OnSelectionChange, this, &TpopUpGraphEvoResultat2::Charger);
    m_zoneFiltre->SetTitre(TextesVues::filtrer(), -1, -1);
}

void TpopUpGraphEvoResultat2::Afficher(QWidget *hote, std::shared_ptr<SourceRequetes> base, const IdsRapport &rapport,
                                       int profondeur, const TUneEvoPos &position)
{
    m_base = std::move(base);
    m_rapport = rapport;
    m_profondeur = profondeur;
    m_position = position;
    m_courbe = {};
    m_courbe.AjouterEtudie(position.idurl, adresseLisible(position.url), GenreCourbe::Sites);
    m_semaines.clear();
    cb_evoPeriodeGraph2->SetIndex(0);
    rb_EvoAffichage->SetItemIndex(0);
    m_filtreMesure->panel()->hide();
    lb_sousTitreNotoAnalyse->SetHTMLText(ColorerGras1(
        remplirHTML(VariableText::EntetesVues::evolutionDUnePosition(),
                    {{"URL", adresseLisible(position.url)}, {"MC", position.motCle}, {"OR", position.moteur}})));
    graphEvolution->hide();
    Charger();
    AfficherPleineZone(hote);
}

void TpopUpGraphEvoResultat2::Charger()
{
    struct Lecture
    {
        TEvoPosGestionGraph courbe;
        QList<TGAUneEvoMC> semaines;
    };
    const int mois = std::max(0, cb_evoPeriodeGraph2->GetValeur());
    m_message->setText(TextesVues::calcul());
    m_message->setVisible(graphEvolution->isHidden());
    m_lecture.lancer<Lecture>(
        [courbe = m_courbe, rapport = m_rapport, position = m_position, mois, base = m_base] {
            Lecture lecture{courbe, TGAPEvoMC(*base, rapport.projet, position.idor, position.idmc, position.idurl)};
            lecture.courbe.Charger(*base, {rapport.projet, rapport.profil}, GenreCourbe::Sites,
                                   {-1, position.idor, position.idmc}, mois);
            return lecture;
        },
        [this](const Lecture &lecture) {
            m_courbe = lecture.courbe;
            m_semaines = lecture.semaines;
            m_filtreMesure->panel()->setVisible(!std::ranges::all_of(m_semaines, &TGAUneEvoMC::clics));
            m_message->hide();
            graphEvolution->show();
            Redessiner();
            disposer();
        },
        [this](const QString &erreur) {
            if (erreur.isEmpty())
                return;
            graphEvolution->hide();
            placer();
            m_message->setText(remplirHTML(TextesVues::erreur(), {{"ERREUR", erreur}}));
            m_message->show();
        });
}

void TpopUpGraphEvoResultat2::Redessiner()
{
    graphEvolution->modifier() = {}; // with the axes of the position before
    initGraphEvolutionAnalytics(graphEvolution->modifier());
    remplirGraphEvolutionAnalytics(graphEvolution->modifier(), m_courbe, m_semaines,
                                   MesureAnalytics(std::max(0, rb_EvoAffichage->ItemIndex())), m_profondeur,
                                   cb_evoPeriodeGraph2->GetValeur());
}

void TpopUpGraphEvoResultat2::disposer()
{
    const int haut = TOP_popUpNotoAnalyse->height(), hauteur = Panel_contenu->height() - haut;
    const int filtre = m_zoneFiltre->largeur(), largeur = Panel_contenu->width() - filtre;
    TOP_popUpNotoAnalyse->setGeometry(0, 0, Panel_contenu->width(), haut);
    lb_sousTitreNotoAnalyse->setGeometry(15, 10, Panel_contenu->width() - 30, haut - 12);
    PanelGraph->setGeometry(10, haut, largeur - 20, hauteur);
    m_message->setGeometry(50, 10, PanelGraph->width() - 100, hauteur - 10);
    Panel_Filtre->setGeometry(largeur, haut, filtre, hauteur);
    m_zoneFiltre->Disposer();
    placer(); // the chart in its panel, and the copy button that comes with it
}
