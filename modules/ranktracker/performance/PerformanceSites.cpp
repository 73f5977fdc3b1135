#include "modules/ranktracker/performance/PerformanceSites.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/sousTitres.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/graphiques.h"
#include "runtime/text/AdressesWeb.h"

PerformanceSites::PerformanceSites(TFrameTABPosit &ecran)
    : PartiePositions(ecran, "PerformanceSites"), adv_PerfGlobale(&ecran.zone(), TableauSimple, true, this),
      graph_PerfGlobale(new TGraphiqueEcran)
{
    using VariableText::Aides;
    adv_PerfGlobale->SetBulle(&ecran.bulle());
    int colonne = 0;
    for (const QString &aide :
         {Aides::score(), Aides::visitesSite(), Aides::conversionsSite(), Aides::chiffreAffairesSite()})
        adv_PerfGlobale->AjouterMessageAide(++colonne, 0, aide);
    initGraphPerformance(graph_PerfGlobale->modifier(), true);
    ajouterContenu()
        ->ajouterVueTableauGraph(new QWidget, ecran.creerBandeau(TextesPositions::bandeauSites()),
                                 adv_PerfGlobale.grille(), adv_PerfGlobale.creerBande(), nullptr, graph_PerfGlobale,
                                 bandeCopie(graph_PerfGlobale))
        ->setMessage(VariableText::Libelles::aucuneValeur());

    const auto redessiner = [this] { afficherGraphique(); };
    cb_perfGlobalCumul2 = ajouterCumul(FiltresPartie::Ordinaire);
    cb_perfGlobalSite2 = filtres().ajouterListe(TextesPositions::site(), FiltresPartie::Ordinaire, redessiner);
    rb_perfGlobalAffichage =
        filtres().ajouterChoix(TextesPositions::afficher(),
                               {TextesPositions::MesuresAnalytics::visites(), TextesPositions::conversionsMoteurs(),
                                TextesPositions::chiffreAffairesMoteurs()},
                               redessiner);
}

void PerformanceSites::remplirFiltres(bool garder)
{
    remplirCumul(garder);
    filtres().remplirEtCompter(cb_perfGlobalSite2, choixSites(rapport()), garder, rapport().dataset.urls.size());
}

PartiePositions::Calcul PerformanceSites::calcul()
{
    return [this, semaines = cb_perfGlobalCumul2->GetValeur()](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, performance = std::make_shared<TGAPPerformanceGlobal>(base, *rapport, semaines)] {
            perfGlobale = performance;
            afficherTableau();
            afficherGraphique();
        };
    };
}

void PerformanceSites::surAffichage()
{
    adv_PerfGlobale.grille()->setVisible(!adv_PerfGlobale.vide());
    graph_PerfGlobale->setVisible(!adv_PerfGlobale.vide());
}

void PerformanceSites::afficherTableau()
{
    using VariableText::Analytics;
    const TGAPRapportPerfG &actuel = perfGlobale->actuel();
    QStringList titres{Analytics::site(), Analytics::scoreVisibilite()}, sousTitre;
    if (actuel.aDesValeursAna()) {
        titres << Analytics::visitesSite() << Analytics::conversions() << Analytics::chiffreAffairesSite();
        sousTitre << periodeTrafic(actuel.periode.debut, actuel.periode.fin);
    }
    if (!perfGlobale->avisIncomplet().isEmpty())
        sousTitre << perfGlobale->avisIncomplet();
    setSousTitre(finirSousTitre(sousTitre.join(". ")));

    const QList<LignePerfSite> lignes = perfGlobale->tableau();
    const auto valeur = [lignes, comparee = perfGlobale->rapports().size() > 1](int colonne, int numero) {
        const LignePerfSite &ligne = lignes[numero];
        const ValeurComparee *chiffres[] = {&ligne.score, &ligne.visites, &ligne.conversions, &ligne.chiffreAffaires};
        return colonne == 0 ? Case::texte(URLSansProtocole(ligne.url))
                            : Case::chiffre(*chiffres[colonne - 1], comparee);
    };
    adv_PerfGlobale.remplir({TableauCases::Contenu::titres(titres), int(lignes.size()), valeur});
}

void PerformanceSites::afficherGraphique()
{
    if (adv_PerfGlobale.vide())
        return;
    const int site = cb_perfGlobalSite2->GetValeur();
    const bool avecTrafic = perfGlobale->aUnHistorique(site);
    filtres().montrer(rb_perfGlobalAffichage, avecTrafic);
    remplirGraphPerformance(
        graph_PerfGlobale->modifier(), *perfGlobale,
        avecTrafic ? std::optional(MesureAnalytics(rb_perfGlobalAffichage->ItemIndex())) : std::nullopt, site);
}
