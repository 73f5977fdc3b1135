#include "modules/siteaudit/links/TframeListeLienLR.h"

#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "modules/siteaudit/lists/ListePaginee.h"
#include "modules/siteaudit/lists/popups.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesListesSite.h"
#include "resources/texts/screens/TextesSite.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

static QList<ListePaginee::Colonne> colonnes()
{
    using T = struct DescriptionsBlocs;
    return {{.titre = T::linkRank(), .genre = CellulePourcentageSansSigne, .tri = TriPages::LinkRank},
            {T::titrePage(), CelluleTexteCourt, ListePaginee::Colonne::Reste, TriPages::Adresse, true},
            {.titre = T::entrantsInternes(), .tri = TriPages::Entrants},
            {.titre = T::sortantsInternes(), .tri = TriPages::Sortants},
            {.titre = T::sortantsExternes(), .tri = TriPages::SortantsExternes}};
}

static QStringList textes(const TAnalysePage &page)
{
    return {texteCentiemes(page.linkRank), adresseLisible(page.url), QString::number(page.entrants),
            QString::number(page.sortants), QString::number(page.sortantsExternes)};
}

TframeListeLienLR::TframeListeLienLR(EcranDe<RapportSite> &ecran)
    : PartieSite(ecran, "ListeLienLR"),
      m_liste(new ListePaginee(&ecran.zone(), TAnalyseListePages::Taille, PagesCourbes::DernierePleine, this))
{
    ajouterFiltreGroupes(TextesSite::groupeDePages(), Libelles::tous(), [this] { ChoisirGroupe(); });
    TUneVueTableau *vue = ajouterContenu()->ajouterVueTableau(
        new QWidget, m_liste->grille, m_liste->bande, ecran.creerBandeau(TextesListesSite::Liens::aidePopularite()));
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
    m_liste->definir(colonnes(),
                     [groupe](SourceRequetes &base, const RapportSite &rapport, const Fenetre &fenetre, TriPages tri) {
                         return enLignes<TAnalysePage>(
                             TAnalyseListePages::ChargerPopularite(base, rapport, groupe, tri, fenetre), textes);
                     });
    return [lecture = m_liste->lecture()](SourceRequetes &base, const Ptr &rapport) { return lecture(base, *rapport); };
}

void TframeListeLienLR::filtresRestaures()
{
    m_liste->restaurer();
}
