/*
 * Builds the blocks on the site's directories, page distances, groups and PageRank. A chart is
 * made in two steps, a Preparer call and then a Remplir call with the data, before it goes into
 * the Description. The distance and group blocks share one set of figures, read through
 * distances(), while the directory and PageRank blocks load their own. Several blocks have an
 * early way out when there is nothing to show: an empty Description, or a title with a message.
 */
#include "UExport/site/blocs.h"

#include "resources/texts/VariableTextAnas.h"
#include "results/site/TAnalyseListePages.h"
#include "results/site/graphiques.h"
#include "runtime/text/ecritureAdresse.h"

using namespace VariableTextAnas;

// Loads the figures at the first call and keeps them in distancesLues, so graphDistance, distance
// and graphGroupes can call it repeatedly for one load. The reference points into that member and
// must not outlive this object.
const TInfoDPAGroupes &BlocsSite::distances() const
{
    if (!distancesLues)
        distancesLues = TInfoDPAGroupes::Charger(base, rapport);
    return *distancesLues;
}

Description BlocsSite::graphRepertoires() const
{
    const TGASRRepertoire niveau = TGASRRepertoire::Charger(base, rapport);
    // Without directories the whole block is left out, title included.
    if (!niveau.aDesRepertoires())
        return {};
    TGraphique g;
    PreparerGraphCamembert(g, true);
    RemplirGraphRepertoires(g, niveau, separateurDecimal);
    return Description(TitresBlocs::repertoires(), DescriptionsBlocs::graphRepertoires()).graphique(g, "");
}

Description BlocsSite::repertoires() const
{
    constexpr int RepertoiresAuPlus = 200;
    const TGASRRepertoire niveau = TGASRRepertoire::Charger(base, rapport);
    // Used for both the header and the rows, so the site total and the directories are written
    // alike.
    const auto cellule = [&](const Fragment &nom, double part, int pages) {
        return CelluleBloc{nom.enGras(), Fragment("     " + texteContenu(texteReel(part, separateurDecimal), pages))};
    };
    Tableau tableau{.classe = "tStructRep", .prefixeId = "ST_SR_", .triable = true};
    const auto repertoire = [&](int i) {
        const TGASRUnElement &element = niveau.repertoires[i];
        return cellule(element.nom, niveau.part(element), element.pages);
    };
    const QString accueil = rapport.adresse("/");
    // The only column has the whole site as its title, with a link to the root address. The
    // directories follow as rows: of 350, the first 200 in the order of niveau.repertoires are
    // shown.
    tableau.remplir({{.titre = cellule(Fragment::lien(accueil, adresseLisible(accueil)), niveau.partDuSite(),
                                       niveau.pagesSousChemin),
                      .cellule = repertoire,
                      .tri = "qxtb_trieNo"}},
                    std::min<int>(niveau.repertoires.size(), RepertoiresAuPlus));
    return Description(TitresBlocs::repertoires(), DescriptionsBlocs::repertoires()).tableau(std::move(tableau));
}

Description BlocsSite::graphDistance(bool toutLeSite) const
{
    Description bloc(TitresBlocs::distance(),
                     toutLeSite ? DescriptionsBlocs::graphDistance() : DescriptionsBlocs::graphDistanceGroupes());
    // The group view needs a group besides the home page; without one, a message takes the place
    // of the chart. The site view skips this test.
    if (!toutLeSite && distances().groupesHorsAccueil().isEmpty())
        return bloc.message(DescriptionsBlocs::groupesSansPage());
    TGraphique g;
    PreparerGraphBarres(g);
    RemplirGraphDistance(g, distances(), toutLeSite);
    return bloc.graphique(g, "ad");
}

Description BlocsSite::distance(bool toutLeSite) const
{
    // A separate list, because the site is appended to it and the shared figures must stay as
    // read. For the whole site it starts empty, so the site is the only row.
    QList<TInfoDPAUnGroupe> groupes = toutLeSite ? QList<TInfoDPAUnGroupe>() : distances().groupesHorsAccueil();
    // Taken before the append: with 3 groups, site is 3 and the rows run from 0 to 3.
    const int site = groupes.size(); // the last row
    groupes << distances().site;
    const auto nom = [&](int i) {
        return CelluleBloc(i == site ? Distance::toutLeSite() : remplir(Distance::groupe(), {{"NOM", groupes[i].nom}}))
            .enTete();
    };
    const auto part = [&](int d) {
        // d is copied because it is a parameter of the outer lambda and is gone once that returns.
        return [&, d](int i) {
            // The column after the last distance is the total, a fixed 100, because part(d) is
            // asked only for d below NbDistances.
            const Fragment part = Fragment::reel(d < NbDistances ? groupes[i].part(d) : 100, Distance::pourCent());
            // Bold sets the site apart from the groups above it; alone in the table it needs none.
            return i == site && !toutLeSite ? part.enGras() : part;
        };
    };
    Tableau tableau{.classe = "tStructDist", .prefixeId = "ST_DA_", .colonnes = {{.cellule = nom}}};
    // Running up to and including NbDistances adds the total column.
    for (int d = 0; d <= NbDistances; ++d)
        tableau.colonnes << colonneCentree(d < NbDistances ? libelleDistance(d, pdf) : Distance::tous(),
                                           "qxtb_data-Percent qxtb_trieDesc", 160, part(d));
    for (int i = 0; i <= site; ++i)
        tableau.ajouterLigne(i).parite = pdf ? Ligne::Aucune : Ligne::Alternee;
    const QString texte =
        remplir(DescriptionsBlocs::distance(),
                {{"filtre", toutLeSite ? DescriptionsBlocs::duSite() : DescriptionsBlocs::dUnGroupe()},
                 {"regroupement", toutLeSite ? DescriptionsBlocs::exempleSite() : DescriptionsBlocs::exempleGroupe()}});
    return Description(TitresBlocs::distance(), texte).tableau(std::move(tableau));
}

Description BlocsSite::graphGroupes() const
{
    Description bloc;
    // No groups at all gives an empty block; groups with nothing to draw still get the title and
    // text, with a message.
    if (rapport.groupes().isEmpty())
        return bloc;
    bloc.titre(TitresBlocs::groupes()).texte(DescriptionsBlocs::groupes());
    TGraphique g;
    PreparerGraphHisto(g);
    if (RemplirGraphGroupes(g, distances()).isEmpty())
        return bloc.message(DescriptionsBlocs::groupesSansPage());
    return bloc.graphique(g, "ag");
}

Description BlocsSite::pageRanks() const
{
    // Loaded only when the profile has releverpr set. Otherwise a default object stands in, so
    // parlante() is the single test for both cases.
    const RepartitionPR repartition = rapport.profil.releverpr ? ChargerRepartitionPR(base, rapport) : RepartitionPR();
    if (!repartition.parlante())
        return {};
    Tableau tableau{.classe = "tb_StructPR", .prefixeId = "ST_PR_", .triable = true};
    tableau.remplir({colonneCentree(DescriptionsBlocs::titrePageRank(), QString("qxtb_data-PR ") + TriInitial, 400,
                                    Fragment::noteSur10),
                     colonneCentree(DescriptionsBlocs::nombreDePages(), TriDecroissant, 400,
                                    [&](int pageRank) { return repartition.pages(pageRank); })});
    // The row number is the PageRank itself, not a position, because both column callbacks take it
    // as such.
    for (int pageRank = PageRankMax; pageRank >= PageRankInconnu; --pageRank)
        tableau.ajouterLigne(pageRank);
    return Description(TitresBlocs::pageRank(),
                       remplir(DescriptionsBlocs::pagesParPageRank(), {{"site", adresseLisible(rapport.profil.url)}}))
        .tableau(std::move(tableau));
}
