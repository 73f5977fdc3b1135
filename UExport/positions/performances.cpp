#include "UExport/positions/blocs.h"

#include "resources/texts/VariableText.h"
#include "results/positions/TGAPPerformanceMC.h"
#include "results/positions/TGAPPerformanceSite.h"
#include "results/positions/scores.h"
#include "runtime/text/AdressesWeb.h"

using VariableText::Analytics, VariableText::DescriptionsBlocs, VariableText::TitresBlocs;

namespace BlocsPositions {
namespace {

constexpr int MaxSitesEnLigne = 5, MaxPages = 25;

// A column of figures, which a click sorts from the highest down.
void ajouterColonne(Tableau &tableau, const QString &titre, const QString &tri = {}, int largeurPDF = 1)
{
    tableau.colonnes << colonneCentree(titre, (tri + ' ' + TriDecroissant).trimmed(), largeurPDF)
                            .numerotee(tableau.colonnes.size() + 1);
}

// Changes are those of the rounded values.
CelluleBloc avecVariation(double montree, double valeur, std::optional<double> avant)
{
    return {Fragment::reel(montree), avant ? Fragment::evoPos(arrondir(valeur), arrondir(*avant)) : Fragment()};
}

int placeDuRapport(const Contexte &c, const TTabPositionnement_Score &scores)
{
    const auto entree = std::ranges::find(scores, c.rapport().ids.rapport, &TTabPos_Ind_Score::idRapport);
    return entree == scores.end() ? -1 : entree - scores.begin();
}

// The table of keywords or of pages, without rows.
Tableau tableauPerformance(Tableau tableau, const QString &entete, std::pair<int, int> largeursPDF, bool avecAnalytics)
{
    tableau.triable = true;
    tableau.colonnes << Colonne{.titre = entete, .classes = "tCol1", .largeurPDF = largeursPDF.first};
    ajouterColonne(tableau, Analytics::scoreVisibilite(), "qxtb_data-Evo", largeursPDF.second);
    if (avecAnalytics) {
        ajouterColonne(tableau, Analytics::potentiel(), "qxtb_data-Potenciel");
        ajouterColonne(tableau, Analytics::visites());
        ajouterColonne(tableau, Analytics::tauxConversion(), "qxtb_data-Percent");
        ajouterColonne(tableau, Analytics::chiffreAffaires());
    }
    return tableau;
}

QList<CelluleBloc> cellulesTrafic(const Fragment &note, const TGAPUnePerf &perf)
{
    return {note, Fragment::entier(perf.nbVisites), Fragment::reel(arrondir(perf.tauxConversion(), 1), " %"),
            Fragment::reel(perf.chiffreAffaires)};
}

template<class Perf>
QString textePerformance(const Contexte &c, const QString &texte, const TGAPRapportPerf<Perf> &rapport)
{
    const QString suite = rapport.aDesValeursAna() ? avecPeriode(DescriptionsBlocs::potentielDeTrafic(),
                                                                 rapport.periode.debut, rapport.periode.fin)
                                                   : ".";
    return remplir(texte, {{"site", c.source.principal().url}, {"regroupement", suite}});
}

QString textePerformanceSites(const Contexte &c, const TGAPPerformanceGlobal &performance)
{
    QString suite = ".";
    if (performance.actuel().aDesValeursAna()) {
        const QDate fin = performance.actuel().dateRapport.date();
        const QDate debut = performance.rapports().size() > 1
                                ? performance.rapports()[1].dateRapport.date()
                                : fin.addDays(-7 * c.rapport().comparables.semainesDepuisPrecedent());
        suite = avecPeriode(DescriptionsBlocs::etParLeTrafic(), debut, fin);
    }
    return remplir(DescriptionsBlocs::performanceSites(), {{"regroupement", suite}});
}

} // namespace

Description scores(const Contexte &c, bool tousSites)
{
    const TTabPositionnement_Score &scores = c.source.scores(c.base);
    const QList<TindUrl> &sites = c.rapport().dataset.urls;
    const int entree = placeDuRapport(c, scores);
    const QString avis = avisIncomplet(scores, entree);
    Description description;
    description.titre(TitresBlocs::score())
        .texte(remplir(tousSites ? DescriptionsBlocs::scoreDesSites() : DescriptionsBlocs::scoreDuSite(),
                       {{"date", c.source.date()}}),
               avis);
    if (entree < 0 || sites.isEmpty())
        return description;

    const bool enLigne = sites.size() <= MaxSitesEnLigne;
    Tableau tableau{.classe = "tScorePos", .prefixeId = "POSscore_", .avecEntete = enLigne, .classeEntete = "tEven"};
    if (enLigne)
        tableau.ajouter({});
    int rang = 0;
    for (int site : TrierURLParScore(scores, sites.size(), entree)) {
        ++rang;
        if (!c.source.montre(sites[site].id, tousSites))
            continue;
        const double score = scores[entree].scores[site];
        CelluleBloc cellule =
            CelluleBloc(Fragment::reel(arrondir(score, 2))).avecClasses(classeColonne(rang)).alignee(Qt::AlignHCenter);
        if (entree > 0 && avis.isEmpty())
            cellule.fragments << Fragment::evoScore(score, scores[entree - 1].scores[site]);
        if (enLigne) {
            tableau.colonnes << Colonne{.titre = Fragment::lien(sites[site].url), .tri = "qxtb_data-Evo"};
            tableau.lignes.first().cellules << cellule;
        } else {
            tableau.ajouter({Fragment::lien(sites[site].url), cellule}).parite = c.pdf ? Ligne::Alternee : Ligne::Paire;
        }
    }
    return description.tableau(std::move(tableau));
}

Description performanceSites(const Contexte &c, bool tousSites)
{
    const TGAPPerformanceGlobal &performance = c.source.performance(c.base);
    const bool avecAnalytics = performance.actuel().aDesValeursAna();
    Tableau tableau{.classe = "tPerfGlobal", .prefixeId = "POSpfglob_", .triable = true};
    tableau.colonnes << Colonne{.titre = Analytics::site(), .classes = "tCol1"};
    ajouterColonne(tableau, Analytics::scoreVisibilite(), "qxtb_data-Evo", 360);
    if (avecAnalytics) {
        ajouterColonne(tableau, Analytics::visitesSite(), {}, 360);
        ajouterColonne(tableau, Analytics::conversions(), "qxtb_data-Percent", 360);
        ajouterColonne(tableau, Analytics::chiffreAffairesSite(), {}, 360);
    }

    const QList<TindUrl> &sites = c.rapport().dataset.urls;
    for (int site = 0; site < sites.size(); ++site) {
        if (!c.source.montre(sites[site].id, tousSites))
            continue;
        const TGAPUnePerf &perf = performance.actuel().lignes[site];
        const TGAPUnePerf avant = performance.rapports().value(1).lignes.value(site);
        const auto si = [](bool connue, double valeur) { return connue ? std::optional(valeur) : std::nullopt; };
        const auto mesure = [&](double valeur, double ancienne) {
            return perf.avecAna ? avecVariation(valeur, valeur, si(avant.avecAna, ancienne)) : CelluleBloc("-");
        };
        QList<CelluleBloc> cellules{
            URLSansProtocole(sites[site].url),
            avecVariation(arrondir(perf.score), perf.score, si(performance.scoresComparables(), avant.score))};
        if (avecAnalytics)
            cellules << mesure(perf.nbVisites, avant.nbVisites) << mesure(perf.nbObjectifs, avant.nbObjectifs)
                     << mesure(perf.chiffreAffaires, avant.chiffreAffaires);
        tableau.ajouter(std::move(cellules));
    }
    return Description()
        .titre(TitresBlocs::performanceSites())
        .texte(textePerformanceSites(c, performance), performance.avisIncomplet())
        .tableau(std::move(tableau));
}

Description performanceMotsCles(const Contexte &c)
{
    const auto performance = c.source.performanceDuPrincipal<TGAPPerformanceMC>(c.base);
    const TGAPRapportMC &actuel = performance.actuel();
    const bool avecAnalytics = actuel.aDesValeursAna();
    Tableau tableau = tableauPerformance({.classe = "tPerfKW", .prefixeId = "POSpfKW_"}, Analytics::motCle(),
                                         {600, 350}, avecAnalytics);
    for (int place : actuel.ordreDesScores()) {
        const TGAPUnePerf &perf = actuel.lignes[place];
        const Tindmc &motCle = c.rapport().dataset.motsCles[place];
        std::optional<double> avant;
        if (performance.scoreCompare(motCle.id))
            avant = performance.precedent()->lignes[place].score;
        QList<CelluleBloc> cellules{motCle.mc, avecVariation(arrondir(perf.score), perf.score, avant)};
        if (avecAnalytics)
            cellules << cellulesTrafic(Fragment::entier(std::max(perf.potentiel, 1), "/4"), perf);
        tableau.ajouter(std::move(cellules));
    }
    return Description()
        .titre(TitresBlocs::performanceMotsCles())
        .texte(textePerformance(c, DescriptionsBlocs::performanceMotsCles(), actuel), performance.avisIncomplet())
        .tableau(std::move(tableau));
}

Description performancePages(const Contexte &c)
{
    const auto performance = c.source.performanceDuPrincipal<TGAPPerformanceSite>(c.base);
    const TGAPRapportSite &actuel = performance.actuel();
    const bool avecAnalytics = actuel.aDesValeursAna();
    Tableau tableau = tableauPerformance({.classe = "tPerfPage", .prefixeId = "POSpfPage_"}, Analytics::page(),
                                         {900, 250}, avecAnalytics);
    int maximum = 0; // a page's note goes by the rows above it, not by all
    for (int place : actuel.ordreDesScores().mid(0, MaxPages)) {
        const TGAPUnePerfSite &perf = actuel.lignes[place];
        std::optional<double> avant;
        if (performance.scoreCompare(perf.url)) {
            const TGAPUnePerfSite *ancienne = performance.precedent()->pageParUrl(perf.url);
            avant = ancienne ? ancienne->score : 0;
        }
        QList<CelluleBloc> cellules{perf.url, avecVariation(arrondir(perf.score, c.pdf ? 4 : 0), perf.score, avant)};
        const int potentiel = potentielDeTrafic(perf.nbVisites, arrondirAuDessus(perf.score));
        maximum = std::max(maximum, potentiel);
        if (avecAnalytics)
            cellules << cellulesTrafic(
                maximum > 0 ? Fragment::entier(noteSur4(potentiel, maximum), "/4") : Fragment("0"), perf);
        tableau.ajouter(std::move(cellules));
    }
    return Description()
        .titre(TitresBlocs::performancePages())
        .texte(textePerformance(c, DescriptionsBlocs::performancePages(), actuel), performance.avisIncomplet())
        .tableau(std::move(tableau));
}

} // namespace BlocsPositions
