#include "UExport/site/TExportAnalyse.h"

#include "UExport/site/blocs.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesExportSite.h"
#include "results/site/tableauPages.h"

using namespace VariableTextAnas;

namespace {
// The ids of the catalogue.
enum Donnee {
    GraphRepertoires = 37,
    TableauRepertoires,
    GraphDistance,
    TableauDistance,
    GraphGroupes,
    PageRanks,
    SyntheseFacteurs,
    BalisesManquantes,
    BalisesDupliquees,
    ListeLiensCasses,
    SyntheseDesLiens,
    Popularite,
    ListeAncres,
    ListeNofollow,
    ListeMotsCles,
};
} // namespace

void TExportAnalyse::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    const std::optional<int> termine = rapportTermine(base, ids);
    if (!termine)
        throw Erreur(TextesExportSite::sansRapport());
    m_rapport = RapportSite(base, {ids.projet, ids.profil, *termine});
}

void TExportAnalyse::lireEnsemble(SourceRequetes &base, const std::function<void(SourceRequetes &)> &lecture)
{
    const IdsRapport ids = m_rapport.value().ids;
    Transaction t(base);
    retenirCrawl(t, ids);
    Charger(t, ids); // a run may have begun, or ended, since
    lecture(t);
    t.valider();
}

Description TExportAnalyse::decrire(SourceRequetes &base, const BlocDemande &demande)
{
    const BlocsSite blocs{base, *m_rapport, demande.pdf, options.separateurDecimal};
    const auto balises = [&] {
        QList<Balise> choisies;
        for (Balise balise : Balises)
            if (demande.coche(char('a' + int(balise))))
                choisies << balise;
        return choisies;
    };
    switch (demande.id()) {
    case GraphRepertoires:
        return blocs.graphRepertoires();
    case TableauRepertoires:
        return blocs.repertoires();
    case GraphDistance:
        return blocs.graphDistance(!demande.coche('a'));
    case TableauDistance:
        return blocs.distance(!demande.coche('a'));
    case GraphGroupes:
        return blocs.graphGroupes();
    case PageRanks:
        return blocs.pageRanks();
    case SyntheseFacteurs:
        return blocs.facteursBloquants();
    case BalisesManquantes:
        return blocs.balisesManquantes(balises());
    case BalisesDupliquees:
        return blocs.balisesDupliquees(balises());
    case ListeLiensCasses:
        return blocs.liensCasses(demande.coche('a'), demande.coche('b'));
    case SyntheseDesLiens:
        return blocs.syntheseLiens();
    case Popularite:
        return blocs.popularite();
    case ListeAncres:
        return blocs.ancres();
    case ListeNofollow:
        return blocs.nofollow();
    case ListeMotsCles:
        return blocs.motsCles();
    default:
        return {};
    }
}

static QString texteEtat(EtatBalise etat)
{
    return etat == EtatBalise::Unique      ? DescriptionsBlocs::baliseUnique()
           : etat == EtatBalise::Dupliquee ? DescriptionsBlocs::baliseDupliquee()
                                           : DescriptionsBlocs::baliseManquante();
}

void TExportAnalyse::ecrireCSV(SourceRequetes &base, EcrivainCSV &csv)
{
    const QList<PageDetaillee> pages = ChargerTabAnalyseSite(base, *m_rapport);
    const bool avecPageRank = std::ranges::any_of(pages, [](const PageDetaillee &page) { return page.pageRank >= 0; });
    QStringList titres{DescriptionsBlocs::page(), DescriptionsBlocs::etat(), DescriptionsBlocs::groupesDeLaPage()};
    if (avecPageRank)
        titres << DescriptionsBlocs::pageRank();
    titres += QStringList{
        DescriptionsBlocs::title(),         DescriptionsBlocs::description(),   DescriptionsBlocs::h1(),
        DescriptionsBlocs::nbFacteurs(),    DescriptionsBlocs::etatTitle(),     DescriptionsBlocs::etatDescription(),
        DescriptionsBlocs::etatH1(),        DescriptionsBlocs::nbLiensCasses(), DescriptionsBlocs::distanceAccueil(),
        DescriptionsBlocs::linkRank(),      DescriptionsBlocs::chemin(),        DescriptionsBlocs::nbEntrants(),
        DescriptionsBlocs::nbNofollow(),    DescriptionsBlocs::nbSortants(),    DescriptionsBlocs::nbSortantsExternes(),
        DescriptionsBlocs::principauxMots()};
    csv.ligne(titres, EcrivainCSV::AvecPointVirgule);

    for (const PageDetaillee &page : pages) {
        csv.texte(m_rapport->adresse(page.url)).texte(QString::number(page.etat)).texte(page.groupes.join(','));
        if (avecPageRank)
            csv.texte(QString::number(page.pageRank));
        csv.texteDuWeb(page.titre).texteDuWeb(page.description).texteDuWeb(page.h1);
        csv.texte(QString::number(page.facteursBloquants));
        for (EtatBalise etat : {page.etatTitre, page.etatDescription, page.etatH1})
            csv.texte(texteEtat(etat));
        csv.texte(QString::number(page.liensCasses)).texte(QString::number(page.profondeur));
        csv.texte(reel(page.linkRank)).texteDuWeb(page.chemin);
        for (int liens : {page.entrants, page.nofollow, page.sortants, page.sortantsExternes})
            csv.texte(QString::number(liens));
        csv.texteDuWeb(page.principauxMots).finDeLigne(EcrivainCSV::AvecPointVirgule);
    }
}
