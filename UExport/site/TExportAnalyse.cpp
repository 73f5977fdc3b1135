#include "UExport/site/TExportAnalyse.h"

#include "UExport/site/blocs.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesExportSite.h"
#include "results/site/tableauPages.h"

using namespace VariableTextAnas;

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
    const auto coche = [&](char filtre) { return demande.filtre(filtre) == 1; };
    const auto balises = [&] {
        QList<Balise> choisies;
        for (Balise balise : Balises)
            if (coche(char('a' + int(balise))))
                choisies << balise;
        return choisies;
    };
    switch (demande.id()) {
    case 37:
        return blocs.graphRepertoires();
    case 38:
        return blocs.repertoires();
    case 39:
        return blocs.graphDistance(!coche('a'));
    case 40:
        return blocs.distance(!coche('a'));
    case 41:
        return blocs.graphGroupes();
    case 42:
        return blocs.pageRanks();
    case 43:
        return blocs.facteursBloquants();
    case 44:
        return blocs.balisesManquantes(balises());
    case 45:
        return blocs.balisesDupliquees(balises());
    case 46:
        return blocs.liensCasses(coche('a'), coche('b'));
    case 47:
        return blocs.syntheseLiens();
    case 48:
        return blocs.popularite();
    case 49:
        return blocs.ancres();
    case 50:
        return blocs.nofollow();
    case 51:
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
