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
Colonne chiffres(int numero, const QString &titre, const QString &tri, int largeurPDF, Colonne::Cellules cellule)
{
    return colonneCentree(titre, (tri + ' ' + TriDecroissant).trimmed(), largeurPDF, std::move(cellule))
        .numerotee(numero);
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

// What keywords or pages bring in, where that was measured.
template<class Perf>
void ajouterTrafic(Tableau &tableau, const TGAPRapportPerf<Perf> &rapport, const Colonne::Cellules &note)
{
    if (!rapport.aDesValeursAna())
        return;
    const QList<Perf> &lignes = rapport.lignes;
    tableau.remplir({
        chiffres(3, Analytics::potentiel(), "qxtb_data-Potenciel", 1, note),
        chiffres(4, Analytics::visites(), {}, 1, [&](int i) { return lignes[i].nbVisites; }),
        chiffres(5, Analytics::tauxConversion(), "qxtb_data-Percent", 1,
                 [&](int i) { return Fragment::reel(arrondir(lignes[i].tauxConversion(), 1), " %"); }),
        chiffres(6, Analytics::chiffreAffaires(), {}, 1,
                 [&](int i) { return Fragment::reel(lignes[i].chiffreAffaires); }),
    });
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
    const QList<int> ordre = TrierURLParScore(scores, sites.size(), entree);
    const auto lien = [&](int rang) { return Fragment::lien(sites[ordre[rang]].url); };
    // In whole numbers, as the screen and the other tables have them; changes are those of what is shown.
    const auto score = [&](int e, int rang) { return arrondir(scores[e].scores[ordre[rang]]); };
    const auto cellule = [&](int rang) {
        CelluleBloc cellule = CelluleBloc(Fragment::reel(score(entree, rang)))
                                  .avecClasses(classeColonne(rang + 1))
                                  .alignee(Qt::AlignHCenter);
        if (entree > 0 && avis.isEmpty())
            cellule.fragments << Fragment::evoScore(score(entree, rang), score(entree - 1, rang));
        return cellule;
    };
    if (!enLigne)
        tableau.remplir({{.cellule = lien}, {.cellule = cellule}});
    for (int rang = 0; rang < ordre.size(); ++rang) {
        if (!c.source.montre(sites[ordre[rang]].id, tousSites))
            continue;
        if (enLigne)
            tableau.remplir(
                {{.titre = lien(rang), .cellule = [=](int) { return cellule(rang); }, .tri = "qxtb_data-Evo"}});
        else
            tableau.ajouterLigne(rang).parite = c.pdf ? Ligne::Alternee : Ligne::Paire;
    }
    if (enLigne)
        tableau.ajouterLigne(0);
    return description.tableau(std::move(tableau));
}

Description performanceSites(const Contexte &c, bool tousSites)
{
    const TGAPPerformanceGlobal &performance = c.source.performance(c.base);
    const QList<TindUrl> &sites = c.rapport().dataset.urls;
    const QList<TGAPUnePerf> &lignes = performance.actuel().lignes, avant = performance.rapports().value(1).lignes;
    const auto si = [](bool connue, double valeur) { return connue ? std::optional(valeur) : std::nullopt; };
    const auto score = [&](int i) {
        return avecVariation(arrondir(lignes[i].score), lignes[i].score,
                             si(performance.scoresComparables(), avant.value(i).score));
    };
    const auto mesure = [&](auto champ) {
        return [&, champ](int i) {
            const double valeur = lignes[i].*champ;
            return lignes[i].avecAna ? avecVariation(valeur, valeur, si(avant.value(i).avecAna, avant.value(i).*champ))
                                     : CelluleBloc("-");
        };
    };
    const auto site = [&](int i) { return URLSansProtocole(sites[i].url); };
    const bool mesures = performance.actuel().aDesValeursAna();
    Tableau tableau{.classe = "tPerfGlobal", .prefixeId = "POSpfglob_", .triable = true};
    tableau.remplir({
        {.titre = Analytics::site(), .cellule = site, .classes = "tCol1"},
        chiffres(2, Analytics::scoreVisibilite(), "qxtb_data-Evo", 360, score),
        chiffres(3, Analytics::visitesSite(), {}, 360, mesure(&TGAPUnePerf::nbVisites)).si(mesures),
        chiffres(4, Analytics::conversions(), "qxtb_data-Percent", 360, mesure(&TGAPUnePerf::nbObjectifs)).si(mesures),
        chiffres(5, Analytics::chiffreAffairesSite(), {}, 360, mesure(&TGAPUnePerf::chiffreAffaires)).si(mesures),
    });
    for (int i = 0; i < sites.size(); ++i)
        if (c.source.montre(sites[i].id, tousSites))
            tableau.ajouterLigne(i);
    return Description(TitresBlocs::performanceSites(), textePerformanceSites(c, performance),
                       performance.avisIncomplet())
        .tableau(std::move(tableau));
}

Description performanceMotsCles(const Contexte &c)
{
    const auto performance = c.source.performanceDuPrincipal<TGAPPerformanceMC>(c.base);
    const TGAPRapportMC &actuel = performance.actuel();
    const QList<Tindmc> &motsCles = c.rapport().dataset.motsCles;
    const auto score = [&](int i) {
        std::optional<double> avant;
        if (performance.scoreCompare(motsCles[i].id))
            avant = performance.precedent()->lignes[i].score;
        return avecVariation(arrondir(actuel.lignes[i].score), actuel.lignes[i].score, avant);
    };
    Tableau tableau{.classe = "tPerfKW", .prefixeId = "POSpfKW_", .triable = true};
    const auto motCle = [&](int i) { return motsCles[i].mc; };
    tableau.remplir({{.titre = Analytics::motCle(), .cellule = motCle, .classes = "tCol1", .largeurPDF = 600},
                     chiffres(2, Analytics::scoreVisibilite(), "qxtb_data-Evo", 350, score)});
    ajouterTrafic(tableau, actuel,
                  [&](int i) { return Fragment::entier(std::max(actuel.lignes[i].potentiel, 1), "/4"); });
    for (int place : actuel.ordreDesScores())
        tableau.ajouterLigne(place);
    return Description(TitresBlocs::performanceMotsCles(),
                       textePerformance(c, DescriptionsBlocs::performanceMotsCles(), actuel),
                       performance.avisIncomplet())
        .tableau(std::move(tableau));
}

Description performancePages(const Contexte &c)
{
    const auto performance = c.source.performanceDuPrincipal<TGAPPerformanceSite>(c.base);
    const TGAPRapportSite &actuel = performance.actuel();
    const auto score = [&](int i) {
        const TGAPUnePerfSite &perf = actuel.lignes[i];
        std::optional<double> avant;
        if (performance.scoreCompare(perf.url)) {
            const TGAPUnePerfSite *ancienne = performance.precedent()->pageParUrl(perf.url);
            avant = ancienne ? ancienne->score : 0;
        }
        return avecVariation(arrondir(perf.score, c.pdf ? 4 : 0), perf.score, avant);
    };
    int maximum = 0; // a page's note goes by the rows above it, not by all
    const auto note = [&](int i) {
        const int potentiel = potentielDeTrafic(actuel.lignes[i].nbVisites, arrondirAuDessus(actuel.lignes[i].score));
        maximum = std::max(maximum, potentiel);
        return maximum > 0 ? Fragment::entier(noteSur4(potentiel, maximum), "/4") : Fragment("0");
    };
    Tableau tableau{.classe = "tPerfPage", .prefixeId = "POSpfPage_", .triable = true};
    const auto page = [&](int i) { return actuel.lignes[i].url; };
    tableau.remplir({{.titre = Analytics::page(), .cellule = page, .classes = "tCol1", .largeurPDF = 900},
                     chiffres(2, Analytics::scoreVisibilite(), "qxtb_data-Evo", 250, score)});
    ajouterTrafic(tableau, actuel, note);
    for (int place : actuel.ordreDesScores().mid(0, MaxPages))
        tableau.ajouterLigne(place);
    return Description(TitresBlocs::performancePages(),
                       textePerformance(c, DescriptionsBlocs::performancePages(), actuel), performance.avisIncomplet())
        .tableau(std::move(tableau));
}

} // namespace BlocsPositions
