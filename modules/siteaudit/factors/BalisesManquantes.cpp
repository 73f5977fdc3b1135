#include "modules/siteaudit/factors/BalisesManquantes.h"

#include "modules/siteaudit/lists/popups.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

BalisesManquantes::BalisesManquantes(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes)
    : DetailBalise(ecran, "BalisesManquantes", comptes, EtatBalise::Manquante, FacteursBloquants::aideManquantes())
{
}

PartieSite::Calcul BalisesManquantes::lireListe(Balise balise)
{
    return [this, balise](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        const QList<TFBUnePagesAbsentes> pages = FBPagesAbsentes(base, *rapport, balise);
        const QStringList titres{ListePages::page(), ListePages::title(), TextesSite::description(), ListePages::h1()};
        const auto textes = [present = Presence::present(), absent = Presence::absent()](const auto &page) {
            QStringList cellules{adresseLisible(page.url)};
            for (bool presente : page.presentes)
                cellules << (presente ? present : absent);
            return cellules;
        };
        return [this, pages, liste = ListeEntiere::de(titres, pages, textes)] {
            m_pages = pages;
            remplirListe(liste);
        };
    };
}

void BalisesManquantes::ouvrir(Balise, int ligne)
{
    ouvrirResumePage(ecran(), m_pages.at(ligne).id);
}
