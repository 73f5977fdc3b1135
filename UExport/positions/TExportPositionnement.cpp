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

int mois(const BlocDemande &d)
{
    return d.option('b', {24, 12, 6, 3, 1, -1}, 24);
}

Top top(const BlocDemande &d, char lettre, Top sinon)
{
    return d.option(lettre, {Top::Dix, Top::Trois, Top::Premier}, sinon);
}

// Four bounds "at least", then the same four "at most".
std::optional<FiltrePositions::Rang> borne(const BlocDemande &d)
{
    if (!d.coche('c'))
        return std::nullopt;
    const bool auMoins = d.filtre('d') <= 3;
    return FiltrePositions::Rang{auMoins, d.option('d', {1, 3, 10, 20, 1, 3, 10}, auMoins ? 1 : 20)};
}

Description presence(const BlocsPositions::Contexte &c, const BlocDemande &d)
{
    const TauxPar par = d.filtre('a') == 1
                            ? TauxPar::Sites
                            : d.option('b', {TauxPar::Tops, TauxPar::Moteurs, TauxPar::GroupesMC}, TauxPar::Tops);
    const char lettreDuTop = par == TauxPar::Sites ? 'c' : par == TauxPar::Moteurs ? 'd' : 'e';
    return graphiquePresence(c, par, top(d, lettreDuTop, Top::Dix), d.coche('f'));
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
    const int a = demande.filtre('a'), b = demande.filtre('b');
    switch (demande.id()) {
    case ListePositions:
        return listePositions(contexte, a == 1);
    case EvolutionPositions:
        return graphiquesPositions(contexte, mois(demande));
    case Scores:
        return scores(contexte, a == 0);
    case EvolutionScores:
        return graphiquesScores(contexte, a == 0);
    case MeilleuresPositions:
        return meilleuresPositions(
            contexte, {.regroupement = demande.option('a', {Axe::Moteurs, Axe::Sites, Axe::MotsCles}, Axe::Moteurs),
                       .tousSites = b < 1,
                       .evolution = demande.coche('c'),
                       .libellesCourts = demande.coche('d')});
    case NombresDePositions:
        return nombresDePositions(contexte, TSynthesePos::Repartition(a >= 1 && a <= 3 ? a : 0), b == 0);
    case EvolutionNombres:
        return graphiquesNombres(contexte, top(demande, 'a', Top::Premier), mois(demande), demande.filtre('c') == 1);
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
        return analyseDetaillee(contexte, a == 0, borne(demande), demande.coche('b'));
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
    const PositionsTrouvees::Ptr trouvees = rapport.positions(base);
    for (const LignePosition &l : RemplirTableauCSVPositions(rapport, *trouvees)) {
        const auto sansPage =
            trouvees->echecs.contient(l.idor, l.idmc) ? Graphiques::incident : VariableText::Libelles::pasDeResultat;
        const int volume = rapport.volume(l.idmc);
        csv.nu(l.position)
            .texte(l.moteur)
            .texte(l.motCle)
            .texte(l.site)
            .texteDuWeb(l.position ? l.page : sansPage())
            .texteDuWeb(l.titre)
            .nu(date)
            .texte(TGestionnaireTraficEstime::TraficPotentielTexte(l.idor, volume))
            .texte(l.position ? TGestionnaireTraficEstime::TraficEstimeTexte(l.idor, volume, l.position) : QString())
            .finDeLigne();
    }
}
