#include "modules/ranktracker/score/RepartitionScore.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "controls/TZeltoHint.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/libelles.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "modules/ranktracker/listes.h"
#include "modules/ranktracker/score/EvolutionScore.h"
#include "moduleshell/views/bandeCopie.h"
#include "platform/Textes.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/graphiques.h"
#include "results/positions/scores.h"

#include <QLabel>

RepartitionScore::RepartitionScore(TFrameTABPosit &ecran, EvolutionScore &evolution)
    : PartiePositions(ecran, "RepartitionScore"), m_evolution(evolution)
{
    partagerContenu(evolution);
    connect(&evolution, &PartieVue::sousTitreChange, this, &PartieVue::sousTitreChange);
    graph_scoreRepartition = new TGraphiqueEcran;
    initGraphRepartitionScore(graph_scoreRepartition->modifier());
    evolution.ajouterGraphique(graph_scoreRepartition, bandeCopie(graph_scoreRepartition));

    using Par = struct TextesPositions::RepartitionPar;
    rbg_graphRepartTypeRegroupe = filtres().ajouterChoix(TextesPositions::repartitionPar(),
                                                         {Par::moteurs(), Par::groupesMotsCles(), Par::groupesPages()});
    TUnFiltre *par = filtres().de(rbg_graphRepartTypeRegroupe);
    par->AjouterImage(nullptr);
    for (const QString &aide : {VariableText::Aides::groupesMotsCles(), VariableText::Aides::groupesPages()}) {
        auto *image = creerImage(ii_icone_filtreAide);
        image->adjustSize();
        par->AjouterImage(image);
        ecran.bulle().Attacher(image, aide);
    }
    cb_graphRepSite1_2 = filtres().ajouterListe(TextesPositions::site1(), FiltresPartie::Ordinaire);
    cb_graphRepSite2_2 = filtres().ajouterListe(TextesPositions::site2(), FiltresPartie::Ordinaire);
}

Changements RepartitionScore::dependances() const
{
    const Changements parChoix[] = {{}, Changement::GroupesMC, Changement::GroupesURL};
    return parChoix[rbg_graphRepartTypeRegroupe->ItemIndex()];
}

void RepartitionScore::remplirFiltres(bool garder)
{
    const QList<Choix> sites = choixSites(rapport());
    filtres().remplir(cb_graphRepSite1_2, sites, garder);
    filtres().remplir(cb_graphRepSite2_2, sites, garder, 1);
    if (sites.size() < 2)
        cb_graphRepSite2_2->SetIndex(-1);
    filtres().montrer(cb_graphRepSite2_2, sites.size() >= 2);
    if (!garder)
        rbg_graphRepartTypeRegroupe->SetItemIndex(0);
}

PartiePositions::Calcul RepartitionScore::calcul()
{
    const int index1 = cb_graphRepSite1_2->GetIndex(), index2 = cb_graphRepSite2_2->GetIndex();
    const int site1 = cb_graphRepSite1_2->GetValeur();
    const int site2 = index2 >= 0 && index2 != index1 ? cb_graphRepSite2_2->GetValeur() : -1;
    return [this, site1, site2, par = PartsDuScore(rbg_graphRepartTypeRegroupe->ItemIndex()),
            titre1 = cb_graphRepSite1_2->GetTexte(), titre2 = site2 == -1 ? QString() : cb_graphRepSite2_2->GetTexte()](
               SourceRequetes &base, const RapportPositions::Ptr &rapport) -> Affichage {
        const auto parts = ChargerRepartitionScore(base, rapport->dataset, rapport->listeGroupesMC(),
                                                   rapport->groupesURL.groupes(), par, site1, site2);
        return [=, this] {
            m_vide = parts.isEmpty();
            remplirGraphRepartitionScore(graph_scoreRepartition->modifier(), parts, titre1, titre2);
            if (m_vide && par != PartsDuScore::Moteurs)
                proposerGroupe();
        };
    };
}

QString RepartitionScore::sousTitre() const
{
    return m_evolution.sousTitre();
}

void RepartitionScore::surAffichage()
{
    m_evolution.completer(); // the table above is its own
    m_evolution.montrerGraphique(1, !m_vide);
}

// Without groups there is nothing to break the score down by.
void RepartitionScore::proposerGroupe()
{
    const bool motsCles = rbg_graphRepartTypeRegroupe->ItemIndex() == 1;
    QTimer::singleShot(0, this, [this, motsCles] {
        if (!ecran().isVisible())
            return;
        const int reponse = Tpopupmessage::AfficherMessageBoutons(
            ecran().hote(), TextesPositions::titreMessage(), TextesPositions::aucunGroupe(),
            motsCles ? TextesPositions::creerGroupeMotsCles() : TextesPositions::creerGroupePages(),
            TextesPositions::annuler(), Tpopupmessage::Question, {});
        if (reponse == Tpopupmessage::Valider)
            ecran().services.OuvrirGroupes(motsCles ? GROUPES_MOTS_CLES : GROUPES_PAGES);
    });
}
