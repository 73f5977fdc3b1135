#include "modules/siteaudit/structure/PagesParPageRank.h"

#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"

namespace {
enum Colonne { Note, Pages };
enum Vue { Repartition, NonReleve };
constexpr int Largeur = 250;

int pageRankDe(int ligne)
{
    return PageRankMax + 1 - ligne;
}
} // namespace

PagesParPageRank::PagesParPageRank(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "PagesParPageRank"), adv_repartitionPR(new Grille),
      m_tableau(ajouterTableau(adv_repartitionPR, TableauLignesBasses, false))
{
    m_tableau->AjouterColonneLargeurFixe(Pages, 150);
    m_tableau->AjouterColonneValeurNulle(Pages);
    adv_repartitionPR->setCellule([this](int colonne, int ligne) {
        return CustomCellDraw(adv_repartitionPR->texte(colonne, ligne),
                              colonne == Note && ligne > 0 ? CellulePageRank : CelluleNombre);
    });
    connect(adv_repartitionPR, &Grille::clic, this, [this, &ecran](int colonne, int ligne) {
        if (colonne == Pages && adv_repartitionPR->entier(Pages, ligne) > 0)
            ouvrirListePages(ecran, {.idGroupe = m_groupe, .pageRank = pageRankDe(ligne)});
    });

    QWidget *bande = bandeCopie(adv_repartitionPR);
    TUnPanelContenu *contenu = ajouterContenu();
    contenu
        ->ajouterVueTableau(new QWidget, adv_repartitionPR, centrer({bande}, Largeur),
                            ecran.creerBandeau(TextesSite::bandeauPageRank()))
        ->largeurFixe = Largeur;
    contenu->ajouterVueVide(panneauNonReleve(TextesSite::pageRankNonReleve()));
    ajouterFiltreGroupes(TextesSite::groupeDePages(), VariableTextAnas::Distance::toutes());
}

void PagesParPageRank::remplirFiltres(bool garder)
{
    PartieSite::remplirFiltres(garder);
    ecran().zone().setValeurFiltre(filtres().place(), 0, int(rapport().groupes().size()));
    const bool releve = rapport().profil.releverpr;
    choisirVueZone(releve ? Repartition : NonReleve);
    if (!garder || !releve)
        emit offerte(false);
}

PartieSite::Calcul PagesParPageRank::calcul()
{
    if (!rapport().profil.releverpr)
        return {};
    return [this, groupe = groupeChoisi()](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, groupe, repartition = ChargerRepartitionPR(base, *rapport, groupe)] {
            m_groupe = groupe;
            AfficherRepartitionPR(repartition);
        };
    };
}

void PagesParPageRank::AfficherRepartitionPR(const RepartitionPR &repartition)
{
    m_tableau->DebutRemplissage();
    adv_repartitionPR->setTaille(2, PageRankMax - PageRankInconnu + 2);
    adv_repartitionPR->setLigne(0, {TextesSite::pageRank(), VariableTextAnas::Repertoires::nombreDePages()});
    for (int ligne = 1; ligne < adv_repartitionPR->nombreLignes(); ++ligne)
        adv_repartitionPR->setLigne(
            ligne, {QString::number(pageRankDe(ligne)), QString::number(repartition.pages(pageRankDe(ligne)))});
    m_tableau->FinRemplissage();
    if (repartition.parlante())
        emit offerte(true);
}
