#include "modules/siteaudit/structure/PagesParPageRank.h"

#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"

namespace {
enum Vue { Repartition, NonReleve };
constexpr int Largeur = 250;
} // namespace

PagesParPageRank::PagesParPageRank(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "PagesParPageRank"), adv_repartitionPR(&ecran.zone(), TableauLignesBasses, false)
{
    QWidget *bande = bandeCopie(adv_repartitionPR.grille);
    TUnPanelContenu *contenu = ajouterContenu();
    contenu
        ->ajouterVueTableau({.grille = adv_repartitionPR.grille,
                             .bande = centrer({bande}, Largeur),
                             .bandeau = ecran.creerBandeau(TextesSite::bandeauPageRank())})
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
            AfficherRepartitionPR(repartition, groupe);
        };
    };
}

// From the highest down to the pages without one.
void PagesParPageRank::AfficherRepartitionPR(const RepartitionPR &repartition, int groupe)
{
    const auto pageRank = [](int ligne) { return PageRankMax - ligne; };
    adv_repartitionPR.remplir(
        {{.titre = TextesSite::pageRank(),
          .cellule = [=](int i) { return CustomCellDraw(QString::number(pageRank(i)), CellulePageRank); },
          .largeur = ColonneTableau::Reste,
          .largeurMinimale = LargeurMinimale,
          .alignement = AlignerDroite},
         {.titre = VariableTextAnas::Repertoires::nombreDePages(),
          .cellule = [=](int i) { return celluleNombre(repartition.pages(pageRank(i))); },
          .largeur = 150,
          .alignement = AlignerDroite,
          .clic = [=, this](int i) { ouvrirListePages(ecran(), {.idGroupe = groupe, .pageRank = pageRank(i)}); },
          .signe = ColonneTableau::Loupe}},
        PageRankMax - PageRankInconnu + 1);
    if (repartition.parlante())
        emit offerte(true);
}
