#include "modules/siteaudit/links/TframeListeLienLR.h"

#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/colonnes.h"
#include "modules/siteaudit/lists/ListePaginee.h"
#include "modules/siteaudit/lists/popups.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesListesSite.h"
#include "resources/texts/screens/TextesSite.h"

using namespace VariableTextAnas;

static QList<ColonneTableau> colonnes(const QList<TAnalysePage> &pages)
{
    using T = struct DescriptionsBlocs;
    return {{.titre = T::linkRank(),
             .cellule = [=](int i) { return celluleLinkRank(pages[i].linkRank); },
             .cle = TriPages::LinkRank},
            {.titre = T::titrePage(),
             .cellule = [=](int i) { return celluleAdresse(pages[i].url, pages[i].etat); },
             .largeur = ColonneTableau::Reste,
             .largeurMinimale = LargeurMinimale,
             .cle = TriPages::Adresse},
            colonneNombre(T::entrantsInternes(), pages, &TAnalysePage::entrants, TriPages::Entrants),
            colonneNombre(T::sortantsInternes(), pages, &TAnalysePage::sortants, TriPages::Sortants),
            colonneNombre(T::sortantsExternes(), pages, &TAnalysePage::sortantsExternes, TriPages::SortantsExternes)};
}

TframeListeLienLR::TframeListeLienLR(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "ListeLienLR"),
      m_liste(new ListePaginee(&ecran.zone(), TAnalyseListePages::Taille, PagesCourbes::DernierePleine, this))
{
    ajouterFiltreGroupes(TextesSite::groupeDePages(), Libelles::tous(), [this] { ChoisirGroupe(); });
    TUneVueTableau *vue =
        ajouterContenu()->ajouterVueTableau({.grille = m_liste->tableau.grille,
                                             .bande = m_liste->bande,
                                             .bandeau = ecran.creerBandeau(TextesListesSite::Liens::aidePopularite())});
    vue->setMessage(TextesListesSite::aucunePage());
    vue->setPanneauIntermediaire(m_liste->recherche);
    connect(m_liste, &ListePaginee::demande, this, [this] { changerFiltre(); });
    connect(m_liste, &ListePaginee::pageChoisie, this, [&ecran](int idPage) { ouvrirResumePage(ecran, idPage); });
}

void TframeListeLienLR::remplirFiltres(bool garder)
{
    PartieSite::remplirFiltres(garder);
    m_liste->pages->setPremier(0);
    if (!garder)
        m_liste->trierParLinkRank();
}

void TframeListeLienLR::ChoisirGroupe()
{
    m_liste->pages->setPremier(0);
    changerFiltre();
}

TframeListeLienLR::Calcul TframeListeLienLR::calcul()
{
    const int groupe = groupeChoisi();
    m_liste->definir([groupe](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages tri) {
        const TAnalyseListePages extrait = TAnalyseListePages::ChargerPopularite(base, rapport, groupe, tri, fenetre);
        return ListePaginee::Contenu(extrait, colonnes(extrait.lignes));
    });
    return [lecture = m_liste->lecture()](SourceRequetes &base, const Ptr &rapport) { return lecture(base, *rapport); };
}

void TframeListeLienLR::filtresRestaures()
{
    m_liste->restaurer();
}
