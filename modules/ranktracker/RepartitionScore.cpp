/*
 * Draws how the score of one or two sites breaks down by engine, keyword group or page group. The
 * part owns a chart and three filters but no content zone: it shares the zone, the table and the
 * subtitle of the EvolutionScore it is given. A change of filter starts a job through calcul(),
 * which loads the figures and hands back a step that fills the chart on the main thread. That step
 * also notes whether the result is empty, which surAffichage() reads when the part comes into
 * view.
 */
#include "modules/ranktracker/RepartitionScore.h"

#include "controls/GroupeRadio.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "controls/TZeltoHint.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/Tpopupmessage.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/ranktracker/EvolutionScore.h"
#include "modules/ranktracker/TFrameTABPosit.h"
#include "resources/texts/VariableText.h"
#include "resources/texts/screens/TextesPositions.h"
#include "results/positions/graphiques.h"
#include "results/positions/scores.h"
#include "runtime/text/Textes.h"

#include <QLabel>

RepartitionScore::RepartitionScore(TFrameTABPosit &ecran, EvolutionScore &evolution)
    : PartieVue(ecran), m_evolution(evolution)
{
    // This copies the place of the content, not a link to it, so the other part must already have
    // its content here.
    partagerContenu(evolution);
    // sousTitre() returns the other part's text, so its change signal is passed on as this part's
    // own.
    connect(&evolution, &PartieVue::sousTitreChange, this, &PartieVue::sousTitreChange);
    graph_scoreRepartition = new TGraphiqueEcran;
    initGraphRepartitionScore(graph_scoreRepartition->modifier());
    auto *bande = new QWidget;
    auto *copie = new TZeltoButton(TextesPositions::copierGraphique(), ztb_copier, bande);
    StylerBoutonCopier(copie);
    connect(copie, &TZeltoButton::clicked, this, [this] { CopierGraphique(*graph_scoreRepartition); });
    evolution.ajouterGraphique(graph_scoreRepartition, bande);

    using Choix = struct TextesPositions::RepartitionPar;
    // The order is a contract: calcul() casts the index to PartsDuScore, dependDe() expects
    // keyword groups at 1 and page groups at 2, and proposerGroupe() tests for 1.
    rbg_graphRepartTypeRegroupe = new GroupeRadio({Choix::moteurs(), Choix::groupesMotsCles(), Choix::groupesPages()});
    rbg_graphRepartTypeRegroupe->SetItemIndex(0);
    TUnFiltre *par = panelFiltre()->AjouterFiltre(new QWidget, new QLabel(TextesPositions::repartitionPar()), nullptr,
                                                  rbg_graphRepartTypeRegroupe, nullptr, nullptr);
    suivre(par, rbg_graphRepartTypeRegroupe);
    connect(rbg_graphRepartTypeRegroupe, &GroupeRadio::OnClick, this, [this] { changerFiltre(); });
    // Images are added in the order of the choices; the engines have no help, hence the null.
    par->AjouterImage(nullptr);
    for (const QString &aide : {VariableText::Aides::groupesMotsCles(), VariableText::Aides::groupesPages()}) {
        auto *image = new QLabel;
        image->setPixmap(QPixmap::fromImage(FormG().getImage(ii_icone_filtreAide)));
        image->adjustSize();
        par->AjouterImage(image);
        ecran.bulle().Attacher(image, aide);
    }
    cb_graphRepSite1_2 = new TZeltoComboBox;
    cb_graphRepSite2_2 = new TZeltoComboBox;
    ajouterListe(TextesPositions::site1(), cb_graphRepSite1_2, false, [this] { changerFiltre(); });
    // Kept so that remplirFiltres() can hide the filter when the report has fewer than two sites.
    m_filtreSite2 = ajouterListe(TextesPositions::site2(), cb_graphRepSite2_2, false, [this] { changerFiltre(); });
}

bool RepartitionScore::dependDe(Changement changement) const
{
    // Only the breakdown in use matters: with index 1 a change of keyword groups counts and one of
    // page groups doesn't. By engine, index 0, neither does.
    return rbg_graphRepartTypeRegroupe->ItemIndex() == (changement == GroupesMC ? 1 : 2);
}

void RepartitionScore::remplirFiltres(bool garder)
{
    QList<Choix> sites;
    for (const TindUrl &site : rapport().dataset.urls)
        sites.append({site.url, site.id});
    remplirListe(cb_graphRepSite1_2, sites, garder);
    // The default is 1 here and 0 above, so that the two lists don't start on the same site.
    remplirListe(cb_graphRepSite2_2, sites, garder, 1);
    // Index -1 is what calcul() takes as "no second site".
    if (sites.size() < 2)
        cb_graphRepSite2_2->SetIndex(-1);
    montrerFiltre(m_filtreSite2, sites.size() >= 2);
    if (!garder)
        rbg_graphRepartTypeRegroupe->SetItemIndex(0);
}

PartieVue::Calcul RepartitionScore::calcul(bool)
{
    const int index1 = cb_graphRepSite1_2->GetIndex(), index2 = cb_graphRepSite2_2->GetIndex();
    const int site1 = cb_graphRepSite1_2->GetValeur();
    // Both lists hold the same sites in the same order, so equal indexes mean the same site.
    // Indexes 0 and 1 compare two sites; 0 and 0, or 0 and -1, give -1 and a chart of one site.
    const int site2 = index2 >= 0 && index2 != index1 ? cb_graphRepSite2_2->GetValeur() : -1;
    // The choices are read now and captured by value, so the job doesn't touch the filters while
    // the user may be changing them.
    return [this, site1, site2, par = PartsDuScore(rbg_graphRepartTypeRegroupe->ItemIndex()),
            titre1 = cb_graphRepSite1_2->GetTexte(), titre2 = site2 == -1 ? QString() : cb_graphRepSite2_2->GetTexte()](
               SourceRequetes &base, const RapportPositions::Ptr &rapport) -> Affichage {
        const auto parts = ChargerRepartitionScore(base, rapport->dataset, rapport->listeGroupesMC(),
                                                   rapport->groupesURL.groupes(), par, site1, site2);
        return [=, this] {
            m_vide = parts.isEmpty();
            remplirGraphRepartitionScore(graph_scoreRepartition->modifier(), parts, titre1, titre2);
            // Engines need no groups, so an empty result leads to the offer only for the two group
            // breakdowns.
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
    // The other part isn't the one on view, so it has to be asked to bring its table up to date.
    m_evolution.completer(); // the table above is its own
    m_evolution.montrerGraphique(1, !m_vide);
}

// Without groups there is nothing to break the score down by.
void RepartitionScore::proposerGroupe()
{
    // Read before the delay, so that the question fits the breakdown that came out empty even if
    // the choice changes meanwhile.
    const bool motsCles = rbg_graphRepartTypeRegroupe->ItemIndex() == 1;
    // The message waits for the event loop, so it doesn't open in the middle of the display step
    // that calls this. With this object as context, the call is dropped if the part is destroyed
    // first.
    QTimer::singleShot(0, this, [this, motsCles] {
        if (!ecran().isVisible())
            return;
        const int reponse = Tpopupmessage::AfficherMessageBoutons(
            &ecran(), TextesPositions::titreMessage(), TextesPositions::aucunGroupe(),
            motsCles ? TextesPositions::creerGroupeMotsCles() : TextesPositions::creerGroupePages(),
            TextesPositions::annuler(), Tpopupmessage::Question, {});
        if (reponse == Tpopupmessage::Valider)
            ecran().ouvrirGroupes(motsCles ? ServicesModule::GROUPES_MOTS_CLES : ServicesModule::GROUPES_PAGES);
    });
}
