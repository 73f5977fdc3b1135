#include "modules/siteaudit/factors/VueFacteursBloquants.h"

#include "modules/siteaudit/factors/AdressesEnErreur.h"
#include "modules/siteaudit/factors/BalisesDupliquees.h"
#include "modules/siteaudit/factors/BalisesManquantes.h"
#include "modules/siteaudit/factors/SyntheseFacteurs.h"
#include "resources/texts/screens/TextesSite.h"

VueFacteursBloquants::VueFacteursBloquants(EcranDe<RapportSite> &ecran)
    : VueModule(ecran, TextesSite::Onglets::facteursBloquants())
{
    construireHaut({TextesSite::synthese(), TextesSite::balisesManquantes(), TextesSite::balisesDupliquees(),
                    TextesSite::liensCasses()});
    const LecturePartagee<SyntheseBalises> comptes(&FBSynthese);
    auto *synthese = ajouterPartie(new SyntheseFacteurs(ecran, comptes));
    DetailBalise *manquantes = ajouterPartie(new BalisesManquantes(ecran, comptes));
    DetailBalise *dupliquees = ajouterPartie(new BalisesDupliquees(ecran, comptes));
    auto *liens = ajouterPartie(new AdressesEnErreur(ecran));

    connect(synthese, &SyntheseFacteurs::baliseChoisie, this, [=, this](EtatBalise defaut, Balise balise) {
        DetailBalise *detail = defaut == EtatBalise::Manquante ? manquantes : dupliquees;
        detail->choisirBalise(balise);
        choisirPartie(int(parties().indexOf(detail)));
    });
    connect(synthese, &SyntheseFacteurs::liensChoisis, this, [=, this] {
        liens->choisirInternes();
        choisirPartie(int(parties().indexOf(liens)));
    });
}
