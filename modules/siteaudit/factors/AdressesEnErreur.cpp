#include "modules/siteaudit/factors/AdressesEnErreur.h"

#include "controls/GroupeRadio.h"
#include "displaykit/pressePapiers.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/popups.h"
#include "moduleshell/views/bandeCopie.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesExportSite.h"
#include "resources/texts/screens/TextesSite.h"
#include "results/site/facteursBloquants.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

namespace {
enum Vue { Liste, NonReleve };
enum TypeLien { Interne, Externe };
} // namespace

AdressesEnErreur::AdressesEnErreur(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "AdressesEnErreur"), adv_fbLienCasses(&ecran.zone(), TableauSimple, true)
{
    QWidget *bande = bandeCopie(TextesSite::copierLiensCasses(), [this] { CopierTableau(*adv_fbLienCasses.grille); });
    TUnPanelContenu *contenu = ajouterContenu();
    contenu->ajouterVueTableau({.grille = adv_fbLienCasses.grille, .bande = bande})
        ->setMessage(Libelles::aucuneValeur());
    contenu->ajouterVueVide(panneauNonReleve(TextesExportSite::sortantsNonRecuperes()));
    rb_fbLienCassesType =
        filtres().ajouterChoix(TextesSite::typeDeLiens(), {TextesSite::lienInterne(), TextesSite::lienExterne()});
}

void AdressesEnErreur::choisirInternes()
{
    if (rb_fbLienCassesType->ItemIndex() == Interne)
        return;
    rb_fbLienCassesType->SetItemIndex(Interne);
    oublier();
}

PartieSite::Calcul AdressesEnErreur::calcul()
{
    const bool externes = rb_fbLienCassesType->ItemIndex() == Externe;
    if (externes && !rapport().sortantsVerifies)
        return {};
    return [this, externes](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const QList<AdresseEnErreur> adresses = FBListeURL(base, *rapport, externes);
        const QList<ColonneTableau> colonnes{
            {.titre = LiensCasses::adresses(),
             .cellule = [=](int i) -> Cellule { return adresseLisible(adresses[i].url); },
             .largeur = ColonneTableau::Reste,
             .largeurMinimale = LargeurMinimale,
             .recherche = RechercheTableau::ApresTitre},
            {.titre = LiensCasses::nombreDeLiens(),
             .cellule = [=](int i) { return celluleNombre(adresses[i].liens); },
             .largeur = 230,
             .alignement = AlignerDroite,
             .ordre = Qt::DescendingOrder,
             .clic = [=, this](int i) { ouvrirLienCasse(ecran(), !externes, adresses[i]); },
             .signe = ColonneTableau::Loupe}};
        return [=, this, lignes = adresses.size(), textes = TextesTableau::preparer(colonnes, adresses.size())] {
            adv_fbLienCasses.remplir(colonnes, lignes, {.textes = textes});
            setSousTitre(FacteursBloquants::aideLiensCasses());
            choisirVueZone(Liste);
        };
    };
}

void AdressesEnErreur::remplirSansTravail()
{
    setSousTitre({});
    choisirVueZone(NonReleve);
}
