#include "UExport/positions/TExportPositionnement.h"

#include "UExport/positions/blocs.h"
#include "resources/texts/VariableText.h"
#include "results/positions/TGestionnaireTraficEstime.h"

namespace {
// The ids of the catalogue.
enum Donnee {
    ListePositions,
    EvolutionPositions,
    Scores,
    EvolutionScores,
    MeilleuresPositions,
    NombresDePositions,
    EvolutionNombres,
    Presence,
    PerformanceSites,
    EvolutionPerformance,
    PerformanceMotsCles,
    PerformancePages,
    AnalyseDetaillee,
};

// What the option at that place of a filter stands for.
template<class Valeur>
Valeur option(int choix, const QList<Valeur> &valeurs, Valeur sinon)
{
    return valeurs.value(choix, sinon);
}

int mois(int choix)
{
    return option(choix, {24, 12, 6, 3, 1, -1}, 24);
}

Top top(int choix, Top sinon)
{
    return option(choix, {Top::Dix, Top::Trois, Top::Premier}, sinon);
}

// Four bounds "at least", then the same four "at most".
FiltrePositions::Rang borne(int choix)
{
    return {choix <= 3, option(std::max(choix, 0), {1, 3, 10, 20, 1, 3, 10}, 20)};
}

Description presence(const BlocsPositions::Contexte &c, const BlocDemande &d)
{
    const TauxPar par =
        d.filtre('a') == 1
            ? TauxPar::Sites
            : option(d.filtre('b'), {TauxPar::Tops, TauxPar::Moteurs, TauxPar::GroupesMC}, TauxPar::Tops);
    const char lettreDuTop = par == TauxPar::Sites ? 'c' : par == TauxPar::Moteurs ? 'd' : 'e';
    return graphiquePresence(c, par, top(d.filtre(lettreDuTop), Top::Dix), d.filtre('f') == 1);
}
} // namespace

void TExportPositionnement::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    m_source.emplace(base, ids);
}

Description TExportPositionnement::decrire(SourceRequetes &base, const BlocDemande &demande)
{
    using namespace BlocsPositions;
    const Contexte contexte{base, m_source.value(), demande.pdf};
    const int a = demande.filtre('a'), b = demande.filtre('b'), c = demande.filtre('c'), d = demande.filtre('d');
    switch (demande.id()) {
    case ListePositions:
        return listePositions(contexte, a == 1);
    case EvolutionPositions:
        return graphiquesPositions(contexte, mois(b));
    case Scores:
        return scores(contexte, a == 0);
    case EvolutionScores:
        return graphiquesScores(contexte, a == 0);
    case MeilleuresPositions:
        return meilleuresPositions(contexte,
                                   {.regroupement = option(a, {Axe::Moteurs, Axe::Sites, Axe::MotsCles}, Axe::Moteurs),
                                    .tousSites = b < 1,
                                    .evolution = c == 1,
                                    .libellesCourts = d == 1});
    case NombresDePositions:
        return nombresDePositions(contexte, TSynthesePos::Repartition(a >= 1 && a <= 3 ? a : 0), b == 0);
    case EvolutionNombres:
        return graphiquesNombres(contexte, top(a, Top::Premier), mois(b), c == 1);
    case Presence:
        return presence(contexte, demande);
    case PerformanceSites:
        return performanceSites(contexte, a == 0);
    case EvolutionPerformance:
        return graphiquePerformance(contexte);
    case PerformanceMotsCles:
        return performanceMotsCles(contexte);
    case PerformancePages:
        return performancePages(contexte);
    case AnalyseDetaillee:
        return analyseDetaillee(contexte, a == 0, c == 1 ? std::optional(borne(d)) : std::nullopt, b == 1);
    default:
        return {};
    }
}

void TExportPositionnement::ecrireCSV(SourceRequetes &base, EcrivainCSV &csv)
{
    using VariableText::Colonnes, VariableText::Graphiques;
    csv.ligne({Colonnes::position(), Colonnes::moteur(), Colonnes::motCle(), Colonnes::site(),
               Colonnes::pagePositionnee(), Colonnes::titreDeLaPage(), Colonnes::date(),
               Graphiques::colonneRecherches(), Graphiques::colonneTraficEstime()},
              EcrivainCSV::AvecPointVirgule);
    const RapportPositions &rapport = m_source.value().rapport();
    const QString date = m_source->date();
    for (const LignePosition &l : RemplirTableauCSVPositions(rapport, *rapport.positions(base))) {
        const int volume = rapport.volume(l.idmc);
        csv.nu(l.position)
            .texte(l.moteur)
            .texte(l.motCle)
            .texte(l.site)
            .texteDuWeb(l.position ? l.page : VariableText::Libelles::pasDeResultat())
            .texteDuWeb(l.titre)
            .nu(date)
            .texte(TGestionnaireTraficEstime::TraficPotentielTexte(l.idor, volume))
            .texte(l.position ? TGestionnaireTraficEstime::TraficEstimeTexte(l.idor, volume, l.position) : QString())
            .finDeLigne();
    }
}
