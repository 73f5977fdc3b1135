#include "modules/siteaudit/links/PartieNofollow.h"

#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "results/site/liensInternes.h"

using namespace VariableTextAnas;

PartieNofollow::PartieNofollow(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "Nofollow"), m_tableau(&ecran.zone(), TableauSimple, true)
{
    ajouterContenu()
        ->ajouterVueTableau({.grille = m_tableau.grille, .bande = bandeCopie(m_tableau.grille)})
        ->setMessage(Libelles::aucunResultat());
}

PartieNofollow::Calcul PartieNofollow::calcul()
{
    return [this](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        using T = struct LiensInternes;
        const QList<CibleNofollow> cibles = ChargerLiensNOF(base, *rapport);
        const auto ouvrir = [=, this](bool nofollow) {
            return [=, this](int i) { ouvrirLiensNofollow(ecran(), cibles[i].id, cibles[i].url, nofollow); };
        };
        const QList<ColonneTableau> colonnes{
            {.titre = T::pageLiee(),
             .cellule = [=](int i) { return celluleAdresse(cibles[i].url, cibles[i].etat); },
             .largeur = ColonneTableau::Reste,
             .largeurMinimale = LargeurMinimale,
             .recherche = RechercheTableau::ApresTitre},
            colonneCompte(T::avecNofollow(), cibles, &CibleNofollow::avec, ouvrir(true)),
            colonneCompte(T::sansNofollow(), cibles, &CibleNofollow::sans, ouvrir(false))};
        return [=, this, lignes = cibles.size(), textes = TextesTableau::preparer(colonnes, cibles.size())] {
            m_tableau.remplir(colonnes, lignes, {.textes = textes});
        };
    };
}
