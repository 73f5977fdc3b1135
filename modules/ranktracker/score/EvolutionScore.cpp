#include "modules/ranktracker/score/EvolutionScore.h"

#include "charts/UGraphGenerique.h"
#include "controls/TZeltoBTMultiple.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/tables/ValeursTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/TthreadScore.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "moduleshell/views/PagesCourbes.h"
#include "moduleshell/views/bandeCopie.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesEditeursPoids.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/graphiques.h"
#include "results/positions/scores.h"

#include <QHBoxLayout>
#include <QStackedWidget>

#include <cmath>

namespace {
// A score and how it has changed since the report before, where the two can be compared.
Cellule decrire(const Grille &grille, int colonne, int ligne, const QString &meilleur, bool comparable)
{
    const QString texte = grille.texte(colonne, ligne);
    if (ligne == 0)
        return CustomCellDraw(URLSansProtocole(texte), CelluleTexte);
    const double score = texte.toDouble(),
                 avant = grille.texte(colonne + grille.nombreColonnes() / 2, ligne).toDouble();
    const auto genre = texte == meilleur ? EvolutionMedaille : EvolutionGrandNombre;
    if (!comparable)
        return CustomCellDrawEvolution(texte, {}, genre, 20);
    QString variation, signe;
    if (avant == 0 && score != 0) {
        variation = GetTexteVariation(dernierePosition + 1).texte;
        signe = "+";
    } else if (score == avant) {
        variation = signe = "=";
    } else {
        const double pourcent = std::nearbyint((score - avant) / avant * 1000) / 10;
        signe = score > avant ? "+" : "-";
        variation = (score > avant ? "+" : "") + QString::number(pourcent) + '%';
    }
    return CustomCellDrawEvolution(texte, variation, genre, 20, signe);
}
QString bulleScore(const TGraphiqueEcran::Survol &sous)
{
    return remplirHTML(VariableText::Graphiques::bulleScore(),
                       {{"COLOR", couleurVersHTML(sous.serie.couleur)},
                        {"SCORE", formaterValeur("0.##", sous.point.y)},
                        {"DATE", dateGraphique(sous.point.x).toString("dd/MM/yyyy")},
                        {"SITE", sous.serie.titre}});
}

} // namespace

EvolutionScore::EvolutionScore(TFrameTABPosit &ecran, TZeltoBTMultiple *bascule)
    : PartiePositions(ecran, "EvolutionScore")
{
    adv_scoreTab = new Grille;
    m_tableau = ecran.zone().ajouterTableau(adv_scoreTab, 4, false);
    adv_scoreTab->setCellule([this](int colonne, int ligne) {
        return decrire(*adv_scoreTab, colonne, ligne, meilleurScore, m_avis.isEmpty());
    });
    graph_score = new TGraphiqueEcran;
    initGraphScore(graph_score->modifier(), true);
    graph_score->setInfoBulle(bulleScore);

    auto *pn_Score_titreTab = new QWidget;
    auto *centre = new QHBoxLayout(pn_Score_titreTab);
    centre->setContentsMargins(0, 0, 0, 5);
    bascule->SetAutoSize(true);
    centre->addWidget(bascule, 0, Qt::AlignCenter);
    pn_Score_titreTab->resize(100, bascule->sizeHint().height() + 5);

    m_graphiques = new QStackedWidget;
    m_bandes = new QStackedWidget;
    aide_ScoreRepartition = ecran.creerBandeau(TextesPositions::bandeauRepartition());
    auto *conteneur = new QWidget;
    pn_Score_titreTab->setParent(conteneur);
    TUneVueTableauGraph *vue = ajouterContenu()->ajouterVueTableauGraph(
        conteneur, ecran.creerBandeau(TextesPositions::bandeauScore()), adv_scoreTab, bandeCopie(adv_scoreTab),
        aide_ScoreRepartition, m_graphiques, m_bandes);
    vue->panneauMilieu = pn_Score_titreTab;
    vue->setMessage(VariableText::Libelles::aucuneValeur());
    QWidget *bande = bandeCopie(graph_score);
    ajouterGraphique(graph_score, bande);
    m_pages = new PagesCourbes(bande, CourbesParPage, this);
    connect(m_pages, &PagesCourbes::change, this, &EvolutionScore::afficherGraphScore);

    const auto dataset = [this] { return rapport().dataset; };
    cb_scoreOR = filtres().ajouterListe(TextesPositions::moteurs(), FiltresPartie::Tous);
    filtres().ajouterLienPoids(filtres().de(cb_scoreOR), TextesEditeursPoids::lienMoteurs(), ServicesModule::MOTEURS,
                               dataset);
    cb_scoreGMC = filtres().ajouterListe(TextesPositions::groupesMotsClesScore(), FiltresPartie::Tous);
    filtres().ajouterLienGroupes(filtres().de(cb_scoreGMC), ServicesModule::GROUPES_MOTS_CLES,
                                 VariableText::Aides::groupesMotsCles());
    filtres().ajouterLienPoids(filtres().de(cb_scoreGMC), TextesEditeursPoids::lienMotsCles(),
                               ServicesModule::MOTS_CLES, dataset);
    cb_GURL = filtres().ajouterListe(TextesPositions::groupesPages(), FiltresPartie::Tous);
    filtres().ajouterLienGroupes(filtres().de(cb_GURL), ServicesModule::GROUPES_PAGES,
                                 VariableText::Aides::groupesPages());
    filtres().ajouterLienPoids(
        filtres().panel()->AjouterFiltre(new QWidget, nullptr, nullptr, nullptr, nullptr, nullptr),
        TextesEditeursPoids::lienPositions(), ServicesModule::POSITIONS, dataset);
}

void EvolutionScore::ajouterGraphique(TGraphiqueEcran *graphique, QWidget *bande)
{
    m_graphiques->addWidget(graphique);
    m_bandes->addWidget(bande);
}

void EvolutionScore::montrerGraphique(int index, bool rempli)
{
    m_graphiques->setCurrentIndex(index);
    m_graphiques->setVisible(rempli);
    m_bandes->setCurrentIndex(index);
    aide_ScoreRepartition->setVisible(index == 1 && !aide_ScoreRepartition->masquer());
    adv_scoreTab->setVisible(adv_scoreTab->nombreColonnes() > 0);
    ecran().zone().placer();
}

void EvolutionScore::surAffichage()
{
    montrerGraphique(0);
}

void EvolutionScore::remplirFiltres(bool garder)
{
    const RapportPositions &r = rapport();
    const QList<Choix> tous{{VariableText::Libelles::tous(), FiltreScore::Tous}};
    const QList<Choix> sansGroupe{{VariableText::Score::aucunGroupe(), FiltreScore::SansGroupe}};
    filtres().remplirEtCompter(cb_scoreOR, tous + choixMoteurs(r), garder, r.dataset.moteurs.size());
    filtres().remplirEtCompter(cb_scoreGMC, tous + choixGroupesMC(r) + sansGroupe, garder,
                               r.groupesMC.groupes().size());
    filtres().remplirEtCompter(cb_GURL, tous + choixGroupesURL(r), garder, r.groupesURL.groupes().size());
}

PartiePositions::Calcul EvolutionScore::calcul()
{
    const FiltreScore filtre{cb_scoreOR->GetValeur(), cb_scoreGMC->GetValeur(), cb_GURL->GetValeur()};
    return [this, filtre, rapports = ecran().scores().rapports()](SourceRequetes &base,
                                                                  const RapportPositions::Ptr &rapport) -> Affichage {
        auto scores = std::make_shared<TTabPositionnement_Score>(rapports);
        ChargerScoresVisibilite(base, rapport->ids, filtre, rapport->dataset, *scores);
        return [this, scores] {
            m_scores = *scores;
            afficherScore();
        };
    };
}

void EvolutionScore::afficherScore()
{
    const QList<TindUrl> &sites = rapport().dataset.urls;
    const int nombre = sites.size();
    int entree = m_scores.size() - 1;
    while (entree >= 0 && m_scores[entree].idRapport != rapport().ids.rapport)
        --entree;
    m_avis = avisIncomplet(m_scores, entree);

    m_tableau->DebutRemplissage();
    adv_scoreTab->vider();
    adv_scoreTab->montrerColonnes();
    adv_scoreTab->setTaille(2 * nombre, 2);
    m_tableau->ViderColonnesReparties();
    meilleurScore.clear();
    double meilleur = 0; // nobody is the best without a score
    int colonne = 0;
    QStringList titres;
    for (int i : TrierURLParScore(m_scores, nombre, entree)) {
        const auto texte = [&](int e) {
            return e < 0 ? QString() : QString::number(std::nearbyint(m_scores[e].scores.value(i)), 'f', 0);
        };
        titres << sites[i].url;
        adv_scoreTab->setTexte(colonne, 1, texte(entree));
        adv_scoreTab->setTexte(colonne + nombre, 1, texte(entree - 1));
        adv_scoreTab->masquerColonne(colonne + nombre);
        m_tableau->AjouterColonneRepartie(colonne);
        if (const double score = texte(entree).toDouble(); score > meilleur) {
            meilleur = score;
            meilleurScore = texte(entree);
        }
        ++colonne;
    }
    // Measured before the titles are there: an address may end in dots, a figure may not.
    m_tableau->ViderLargeursFixes();
    for (colonne = 0; colonne < nombre; ++colonne) {
        m_tableau->AjouterColonneLargeurFixe(colonne, std::max(adv_scoreTab->largeurContenu(colonne), 100));
        adv_scoreTab->setTexte(colonne, 0, titres.value(colonne));
    }
    m_tableau->FinRemplissage();

    m_pages->setTotal(nombre, false);
    afficherGraphScore();
    setSousTitre(texteSousTitre() + (m_avis.isEmpty() ? "" : "<br />" + m_avis));
}

void EvolutionScore::afficherGraphScore()
{
    remplirGraphScoreEvolution(graph_score->modifier(), rapport().dataset, m_pages->premier(), -1, m_scores);
}

QString EvolutionScore::texteSousTitre() const
{
    using Textes = struct VariableText::EntetesVues;
    const QString motsCles = cb_scoreGMC->GetValeur() == FiltreScore::SansGroupe
                                 ? virguleALaFin(Textes::pourMotsClesSansGroupe())
                                 : pourGroupeMC(*cb_scoreGMC);
    const QString pages = cb_GURL->GetIndex() <= 0
                              ? Textes::pourTousSites()
                              : remplirHTML(Textes::pourGroupePages(), {{"GURL", cb_GURL->GetTexte()}});
    return finirSousTitre(
        remplir(Textes::score(), {{"STOR", pourMoteur(*cb_scoreOR)}, {"STMC", motsCles}, {"STURL", pages}}));
}
