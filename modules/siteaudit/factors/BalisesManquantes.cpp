#include "modules/siteaudit/factors/BalisesManquantes.h"

#include "modules/siteaudit/lists/popups.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"

using namespace VariableTextAnas;

BalisesManquantes::BalisesManquantes(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes)
    : DetailBalise(ecran, "BalisesManquantes", comptes, EtatBalise::Manquante, FacteursBloquants::aideManquantes())
{
}

PartieSite::Calcul BalisesManquantes::lireListe(Balise balise)
{
    return [this, balise](SourceRequetes &base, const Ptr &rapport) -> Affichage {
        return [this, pages = FBPagesAbsentes(base, *rapport, balise)] {
            m_pages = pages;
            const QStringList titres{ListePages::page(), ListePages::title(), TextesSite::description(),
                                     ListePages::h1()};
            remplirListe(titres, pages.size(), [&](int ligne) {
                QStringList textes{pages[ligne].url};
                for (bool presente : pages[ligne].presentes)
                    textes << (presente ? Presence::present() : Presence::absent());
                return textes;
            });
        };
    };
}

void BalisesManquantes::ouvrir(Balise, int ligne)
{
    ouvrirResumePage(ecran(), m_pages.at(ligne).id);
}
