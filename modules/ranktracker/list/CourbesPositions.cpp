#include "modules/ranktracker/list/CourbesPositions.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "controls/TZeltoHint.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/libelles.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/list/TpopUpfiltrePositGraphEvo.h"
#include "modules/ranktracker/list/infoBullePosition.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "moduleshell/views/PagesCourbes.h"
#include "moduleshell/views/bandeCopie.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/graphiques.h"
#include "runtime/text/ecritureAdresse.h"

#include <QCheckBox>
#include <QEvent>
#include <QSpinBox>

namespace {
constexpr int ProfondeurMax = 1000;

QList<TEvoPosEtudie> elements(const RapportPositions &rapport, GenreCourbe genre, int idGroupe)
{
    QList<TEvoPosEtudie> liste;
    if (genre == GenreCourbe::Sites) {
        for (const TindUrl &site : rapport.dataset.urls)
            liste.append({site.id, adresseLisible(site.url)});
    } else if (genre == GenreCourbe::Moteurs) {
        for (const TindOr &moteur : rapport.dataset.moteurs)
            liste.append({moteur.id, moteur.nom});
    } else {
        const TListeMC *groupe = rapport.groupesMC.TrouverGroupe(idGroupe);
        for (const Tindmc &motCle : rapport.dataset.motsCles)
            if (!groupe || groupe->ContientMC(motCle.id))
                liste.append({motCle.id, motCle.mc});
    }
    return liste;
}

QList<int> ids(const QList<TEvoPosEtudie> &elements)
{
    QList<int> liste;
    for (const TEvoPosEtudie &element : elements)
        liste << element.id;
    return liste;
}
} // namespace

CourbesPositions::CourbesPositions(TFrameTABPosit &ecran) : PartiePositions(ecran, "CourbesPositions")
{
    graphEvolutionPos = new TGraphiqueEcran;
    initGraphEvolutionPositions(graphEvolutionPos->modifier());
    // A site's curve is named by the legend; the others say what they stand for.
    graphEvolutionPos->setInfoBulle([this](const TGraphiqueEcran::Survol &sous) {
        return infoBullePosition(sous, profondeur(), genre() != GenreCourbe::Sites);
    });
    graphEvolutionPos->installEventFilter(this);
    imgAide_graphEvoPos = creerImage(ii_icone_filtreAide, graphEvolutionPos);
    imgAide_graphEvoPos->adjustSize();
    ecran.bulle().Attacher(imgAide_graphEvoPos, VariableText::Aides::horsLimites());

    QWidget *bande = bandeCopie(graphEvolutionPos);
    ajouterContenu()
        ->ajouterVueGraph({.graphique = graphEvolutionPos, .bande = bande})
        ->setMessage(VariableText::Libelles::choisirUneValeur());
    m_pages = new PagesCourbes(bande, CourbesParPage, this);
    connect(m_pages, &PagesCourbes::change, this, &CourbesPositions::dessiner);

    rb_evoRegroupementGraph =
        filtres().ajouterChoix(TextesPositions::comparer(),
                               {TextesPositions::Comparer::motsCles(), TextesPositions::Comparer::moteurs(),
                                TextesPositions::Comparer::sites()},
                               [this] {
                                   proposerCourbes(true);
                                   montrerFiltres();
                                   changerFiltre();
                               });
    const auto choisir = [this] { choisirCourbes(); };
    lb_evoChoixORURLCGraph = new QLabel;
    m_filtreChoix = filtres().panel()->AjouterFiltre({.titre = lb_evoChoixORURLCGraph});
    bt_evoChoixORURLCGraph = filtres().ajouterLien(m_filtreChoix, {}, ii_icone_filtreGroupe, choisir);
    cb_evoGMCGraph2 = filtres().ajouterListe(TextesPositions::groupesMotsCles(), FiltresPartie::Tous, [this] {
        proposerCourbes(false);
        changerFiltre();
    });
    filtres().ajouterLien(filtres().de(cb_evoGMCGraph2), TextesPositions::choisirMotsCles(), ii_icone_filtreGroupe,
                          choisir);
    cb_evoURLGraph2 = filtres().ajouterListe(TextesPositions::site(), FiltresPartie::Ordinaire);
    cb_evoORGraph2 = filtres().ajouterListe(TextesPositions::moteur(), FiltresPartie::Ordinaire);
    cb_evoMCGraph2 = filtres().ajouterListe(TextesPositions::motsCles(), FiltresPartie::Ordinaire);
    cb_evoPeriodeGraph2 = filtres().ajouterListe(TextesPositions::periode(), FiltresPartie::Ordinaire);

    cb_evoEchelGraph = filtres().ajouterCase(
        TextesPositions::zoom(), false, [this] { dessiner(); }, VariableText::Aides::agrandirDixPremieres());
    cb_evoEchelGraph->setChecked(true);
    ed_evoProfGraph = new QSpinBox;
    ed_evoProfGraph->setRange(1, ProfondeurMax);
    filtres().de(cb_evoEchelGraph)->SetSpinEdit(new QLabel(TextesPositions::profondeur()), ed_evoProfGraph);
    connect(ed_evoProfGraph, &QSpinBox::valueChanged, this, &CourbesPositions::dessiner);
}

CourbesPositions::~CourbesPositions() = default;

GenreCourbe CourbesPositions::genre() const
{
    return GenreCourbe(2 - std::max(0, rb_evoRegroupementGraph->ItemIndex()));
}

int CourbesPositions::profondeur() const
{
    return ed_evoProfGraph->value();
}

void CourbesPositions::remplirFiltres(bool garder)
{
    const RapportPositions &r = rapport();
    const bool tous = cb_evoGMCGraph2->GetIndex() < 1;
    filtres().remplir(cb_evoGMCGraph2, avecTous(choixGroupesMC(r)), garder);
    filtres().remplir(cb_evoMCGraph2, choixMotsCles(r), garder);
    filtres().remplir(cb_evoORGraph2, choixMoteurs(r), garder);
    filtres().remplir(cb_evoURLGraph2, choixSites(r), garder);
    filtres().remplir(cb_evoPeriodeGraph2, choixPeriodes(), garder);

    const int profondeurRapport = r.dataset.profondeur;
    const int maximum = profondeurRapport > 0 ? std::min(profondeurRapport, ProfondeurMax) : ProfondeurMax;
    const int avant = ed_evoProfGraph->value();
    const QSignalBlocker silence(ed_evoProfGraph);
    ed_evoProfGraph->setRange(1, maximum);
    ed_evoProfGraph->setValue(garder ? avant : maximum);
    if (!garder) {
        rb_evoRegroupementGraph->SetItemIndex(0);
        m_choix = {};
    }
    // A chosen group may hold other keywords now, or be gone: only then the curves that the user chose go.
    proposerCourbes(garder && (tous || m_proposes == ids(elements(r, genre(), cb_evoGMCGraph2->GetValeur()))));
    montrerFiltres();
}

// What there is to choose from; with `garder` the curves chosen before for this comparison, else all of them.
void CourbesPositions::proposerCourbes(bool garder)
{
    const QList<TEvoPosEtudie> liste = elements(rapport(), genre(), cb_evoGMCGraph2->GetValeur());
    if (!garder || !m_choix.RestaurerCourbes(genre())) {
        m_choix.Recharger(genre());
        for (const TEvoPosEtudie &element : liste)
            m_choix.AjouterEtudie(element.id, element.nom, genre());
    }
    m_proposes = ids(liste);
    m_choix.ViderLibelles();
    for (const TEvoPosEtudie &element : liste)
        m_choix.AjouterLibelle(element.id, element.nom);
}

void CourbesPositions::montrerFiltres()
{
    const GenreCourbe compare = genre();
    if (compare != GenreCourbe::MotsCles) {
        const bool sites = compare == GenreCourbe::Sites;
        lb_evoChoixORURLCGraph->setText(sites ? VariableText::Filtres::filtreSites()
                                              : VariableText::Filtres::filtreMoteurs());
        bt_evoChoixORURLCGraph->setText(sites ? VariableText::Filtres::choisirSites()
                                              : VariableText::Filtres::choisirMoteurs());
    }
    filtres().montrer(m_filtreChoix, compare != GenreCourbe::MotsCles);
    filtres().montrer(cb_evoGMCGraph2, compare == GenreCourbe::MotsCles);
    filtres().montrer(cb_evoURLGraph2, compare != GenreCourbe::Sites);
    filtres().montrer(cb_evoORGraph2, compare != GenreCourbe::Moteurs);
    filtres().montrer(cb_evoMCGraph2, compare != GenreCourbe::MotsCles);
    ecran().zone().placer();
}

PartiePositions::Calcul CourbesPositions::calcul()
{
    return [this, courbes = m_choix, genre = genre(), mois = cb_evoPeriodeGraph2->GetValeur(),
            filtre =
                FiltreCourbes{cb_evoURLGraph2->GetValeur(), cb_evoORGraph2->GetValeur(), cb_evoMCGraph2->GetValeur()}](
               SourceRequetes &base, const RapportPositions::Ptr &rapport) -> Affichage {
        auto chargees = std::make_shared<TEvoPosGestionGraph>(courbes);
        if (!chargees->etudies().isEmpty())
            chargees->Charger(base, {rapport->ids.projet, rapport->ids.profil}, genre, filtre, std::max(0, mois));
        return [this, chargees] {
            m_courbes = *chargees;
            m_pages->setTotal(m_courbes.etudies().size(), autresChoix());
            dessiner();
            setSousTitre(texteSousTitre());
        };
    };
}

void CourbesPositions::filtresRestaures()
{
    m_choix = m_courbes;
    montrerFiltres();
}

void CourbesPositions::surAffichage()
{
    graphEvolutionPos->setVisible(!m_courbes.etudies().isEmpty());
}

void CourbesPositions::dessiner()
{
    reglerAxesEvolutionPositions(graphEvolutionPos->modifier(), m_courbes, m_pages->premier(),
                                 cb_evoEchelGraph->isChecked(), profondeur(), cb_evoPeriodeGraph2->GetValeur());
    surAffichage();
    placerAide();
    ecran().zone().placer();
}

// Beside the entry "HORS LIMITES" of the legend.
void CourbesPositions::placerAide()
{
    const QRect legende = graphEvolutionPos->dessin().rectLegende().toRect();
    imgAide_graphEvoPos->move(legende.left() - imgAide_graphEvoPos->width() - 5, legende.top() + 2);
    imgAide_graphEvoPos->setVisible(!legende.isEmpty());
}

bool CourbesPositions::eventFilter(QObject *objet, QEvent *evenement)
{
    if (objet == graphEvolutionPos && evenement->type() == QEvent::Resize)
        QMetaObject::invokeMethod(
            this, [this] { placerAide(); }, Qt::QueuedConnection);
    return PartiePositions::eventFilter(objet, evenement);
}

void CourbesPositions::choisirCourbes()
{
    if (!m_popup) {
        m_popup = new TpopUpfiltrePositGraphEvo(&ecran());
        m_popup->OnApresFermeture = [this] { changerFiltre(); };
    }
    const QString noms[] = {VariableText::Graphiques::desSites(), VariableText::Graphiques::desMoteurs(),
                            VariableText::Graphiques::desMotsCles()};
    m_popup->Afficher(ecran().hote(), m_choix, genre(), noms[int(genre())]);
}

QString CourbesPositions::texteSousTitre() const
{
    using Textes = struct VariableText::EntetesVues;
    const GenreCourbe compare = genre();
    const int mois = cb_evoPeriodeGraph2->GetValeur();
    const QString periode = mois < 1    ? Textes::surTouteLaPeriode()
                            : mois == 1 ? Textes::surDernierMois()
                                        : remplir(Textes::surDerniersMois(), {{"NB", mois}});
    return finirSousTitre(remplir(
        Textes::courbesPositions(),
        {{"STURL", ' ' + (compare == GenreCourbe::Sites ? Textes::pourTousSites() : pourSite(*cb_evoURLGraph2))},
         {"STOR", compare == GenreCourbe::Moteurs ? Textes::pourTousMoteurs() : pourMoteur(*cb_evoORGraph2)},
         {"STMC", compare == GenreCourbe::MotsCles ? pourGroupeMC(*cb_evoGMCGraph2) : pourMotsCles(*cb_evoMCGraph2)},
         {"PERIODE", periode}}));
}
