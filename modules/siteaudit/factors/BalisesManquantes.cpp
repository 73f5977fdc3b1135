#include "modules/siteaudit/factors/BalisesManquantes.h"

#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/popups.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

BalisesManquantes::BalisesManquantes(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes)
    : DetailBalise(ecran, "BalisesManquantes", comptes, EtatBalise::Manquante, FacteursBloquants::aideManquantes())
{
}

DetailBalise::Lecture BalisesManquantes::lireListe(Balise balise)
{
    return [this, balise](SourceRequetes &base, const RapportSite &rapport) -> Liste {
        const QList<TFBUnePagesAbsentes> pages = FBPagesAbsentes(base, rapport, balise);
        const auto presence = [=, present = Presence::present(), absent = Presence::absent()](const QString &titre,
                                                                                              Balise cherchee) {
            return ColonneTableau{
                .titre = titre,
                .cellule = [=](int i) -> Cellule { return pages[i].porte(cherchee) ? present : absent; },
                .largeur = 130};
        };
        return {{{.titre = ListePages::page(),
                  .cellule = [=](int i) -> Cellule { return adresseLisible(pages[i].url); },
                  .largeur = ColonneTableau::Reste,
                  .largeurMinimale = LargeurMinimale,
                  .recherche = RechercheTableau::ApresTitre},
                 presence(ListePages::title(), Balise::Title),
                 presence(TextesSite::description(), Balise::Description),
                 presence(ListePages::h1(), Balise::H1)},
                pages.size(),
                [=, this](int i) { ouvrirResumePage(ecran(), pages[i].id); }};
    };
}
