#include "modules/siteaudit/links/PartieAncres.h"

#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesListesSite.h"
#include "results/site/liensInternes.h"

using namespace VariableTextAnas;

PartieAncres::PartieAncres(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "Ancres"), m_tableau(&ecran.zone(), TableauSimple, true)
{
    ajouterContenu()
        ->ajouterVueTableau({.grille = m_tableau.grille,
                             .bande = bandeCopie(m_tableau.grille),
                             .bandeau = ecran.creerBandeau(TextesListesSite::Liens::aideAncres())})
        ->setMessage(Libelles::aucunResultat());
}

PartieAncres::Calcul PartieAncres::calcul()
{
    return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        using T = struct LiensInternes;
        const QList<AncreDuSite> ancres = ChargerAncres(base, *rapport);
        const auto ouvrir = [=, this](bool liees) {
            return [=, this](int i) { ouvrirPagesAncre(ecran(), ancres[i].texte, liees); };
        };
        const QList<ColonneTableau> colonnes{
            {.titre = T::ancre(),
             .cellule = [=](int i) { return CustomCellDraw(ancres[i].texte, CelluleTexteCourt); },
             .largeur = ColonneTableau::Reste,
             .largeurMinimale = LargeurMinimale,
             .recherche = RechercheTableau::ApresTitre},
            colonneCompte(T::nombreDeLiens(), ancres, &AncreDuSite::liens),
            colonneCompte(T::pagesLiantes(), ancres, &AncreDuSite::pagesLiantes, ouvrir(false)),
            colonneCompte(T::pagesLiees(), ancres, &AncreDuSite::pagesLiees, ouvrir(true))};
        return [=, this, lignes = ancres.size(), textes = TextesTableau::preparer(colonnes, ancres.size())] {
            m_tableau.remplir(colonnes, lignes, {.textes = textes});
            m_tableau.grille->show(); // without anchors it shows its titles
            ecran().zone().placer();
        };
    };
}
