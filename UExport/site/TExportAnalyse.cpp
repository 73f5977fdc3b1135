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
    static const QHash<int, Description (*)(const BlocsSite &, const BlocDemande &)> blocs = {
        {Donnee::GraphRepertoires, [](auto &b, auto &) { return b.graphRepertoires(); }},
        {Donnee::TableauRepertoires, [](auto &b, auto &) { return b.repertoires(); }},
        {Donnee::GraphDistance, [](auto &b, auto &d) { return b.graphDistance(d.option('a', true)); }},
        {Donnee::TableauDistance, [](auto &b, auto &d) { return b.distance(d.option('a', true)); }},
        {Donnee::GraphGroupes, [](auto &b, auto &) { return b.graphGroupes(); }},
        {Donnee::PageRanks, [](auto &b, auto &) { return b.pageRanks(); }},
        {Donnee::SyntheseFacteurs, [](auto &b, auto &) { return b.facteursBloquants(); }},
        {Donnee::BalisesManquantes, [](auto &b, auto &d) { return b.balisesManquantes(d.template coches<Balise>()); }},
        {Donnee::BalisesDupliquees, [](auto &b, auto &d) { return b.balisesDupliquees(d.template coches<Balise>()); }},
        {Donnee::LiensCasses, [](auto &b, auto &d) { return b.liensCasses(d.coche('a'), d.coche('b')); }},
        {Donnee::LiensInternes, [](auto &b, auto &) { return b.syntheseLiens(); }},
        {Donnee::Popularite, [](auto &b, auto &) { return b.popularite(); }},
        {Donnee::Ancres, [](auto &b, auto &) { return b.ancres(); }},
        {Donnee::Nofollow, [](auto &b, auto &) { return b.nofollow(); }},
        {Donnee::MotsCles, [](auto &b, auto &) { return b.motsCles(); }},
    };
    const auto bloc = blocs.value(demande.id());
    return bloc ? bloc({base, *m_rapport, demande.pdf, options.separateurDecimal}, demande) : Description();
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
