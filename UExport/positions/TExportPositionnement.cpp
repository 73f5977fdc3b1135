#include "UExport/positions/TExportPositionnement.h"

#include "UExport/positions/blocs.h"
#include "resources/texts/VariableText.h"
#include "results/positions/TGestionnaireTraficEstime.h"

namespace {
std::optional<FiltrePositions::Rang> borne(const BlocDemande &d)
{
    if (!d.coche('c'))
        return std::nullopt;
    const int borne = d.option('d', d.filtre('d') < 0 ? 1 : -20);
    return FiltrePositions::Rang{borne > 0, std::abs(borne)};
}

Description presence(const BlocsPositions::Contexte &c, const BlocDemande &d)
{
    const TauxPar par = d.option('a', false) ? TauxPar::Sites : d.option('b', TauxPar::Tops);
    const char lettreDuTop = par == TauxPar::Sites ? 'c' : par == TauxPar::Moteurs ? 'd' : 'e';
    return graphiquePresence(c, par, d.option(lettreDuTop, Top::Dix), d.coche('f'));
}
} // namespace

void TExportPositionnement::lire(SourceRequetes &base, const IdsRapport &ids)
{
    m_source.emplace(base, ids);
}

Description TExportPositionnement::decrire(SourceRequetes &base, const BlocDemande &demande)
{
    using namespace BlocsPositions;
    static const QHash<int, Description (*)(const Contexte &, const BlocDemande &)> blocs = {
        {Donnee::ListePositions, [](auto &c, auto &d) { return listePositions(c, d.option('a', false)); }},
        {Donnee::EvolutionPositions, [](auto &c, auto &d) { return graphiquesPositions(c, d.option('b', 24)); }},
        {Donnee::Scores, [](auto &c, auto &d) { return scores(c, d.option('a', false)); }},
        {Donnee::EvolutionScores, [](auto &c, auto &d) { return graphiquesScores(c, d.option('a', false)); }},
        {Donnee::MeilleuresPositions,
         [](auto &c, auto &d) {
             return meilleuresPositions(c, {.regroupement = d.option('a', Axe::Moteurs),
                                            .tousSites = d.option('b', d.filtre('b') < 0),
                                            .evolution = d.coche('c'),
                                            .libellesCourts = d.coche('d')});
         }},
        {Donnee::NombresDePositions,
         [](auto &c, auto &d) {
             return nombresDePositions(c, d.option('a', TSynthesePos::Standard), d.option('b', false));
         }},
        {Donnee::EvolutionNombres,
         [](auto &c, auto &d) {
             return graphiquesNombres(c, d.option('a', Top::Premier), d.option('b', 24), d.option('c', false));
         }},
        {Donnee::Presence, presence},
        {Donnee::PerformanceSites, [](auto &c, auto &d) { return performanceSites(c, d.option('a', false)); }},
        {Donnee::EvolutionPerformance, [](auto &c, auto &) { return graphiquePerformance(c); }},
        {Donnee::PerformanceMotsCles, [](auto &c, auto &) { return performanceMotsCles(c); }},
        {Donnee::PerformancePages, [](auto &c, auto &) { return performancePages(c); }},
        {Donnee::AnalyseDetaillee,
         [](auto &c, auto &d) { return analyseDetaillee(c, d.option('a', false), borne(d), d.coche('b')); }},
    };
    const auto bloc = blocs.value(demande.id());
    return bloc ? bloc({base, m_source.value(), demande.pdf}, demande) : Description();
}

void TExportPositionnement::ecrireCSV(SourceRequetes &base, EcrivainCSV &csv)
{
    using VariableText::Colonnes, VariableText::Graphiques;
    using Estime = TGestionnaireTraficEstime;
    const RapportPositions &rapport = m_source.value().rapport();
    const QString date = m_source->date();
    const QList<LignePosition> lignes = RemplirTableauCSVPositions(rapport, *rapport.positions(base));
    const auto page = [&](int i) {
        const LignePosition &l = lignes[i];
        csv.texteDuWeb(l.position ? l.page : l.absence());
    };
    const auto trafic = [&](int i) {
        const LignePosition &l = lignes[i];
        csv.texte(l.position ? Estime::TraficEstimeTexte(l.idor, rapport.volume(l.idmc), l.position) : QString());
    };
    // A spreadsheet must not count a failure as a 0.
    const auto position = [&](int i) { lignes[i].echec ? csv.nu(QString()) : csv.nu(lignes[i].position); };
    csv.tableau(
        {{Colonnes::position(), position},
         {Colonnes::moteur(), [&](int i) { csv.texte(lignes[i].moteur); }},
         {Colonnes::motCle(), [&](int i) { csv.texte(lignes[i].motCle); }},
         {Colonnes::site(), [&](int i) { csv.texte(lignes[i].site); }},
         {Colonnes::pagePositionnee(), page},
         {Colonnes::titreDeLaPage(), [&](int i) { csv.texteDuWeb(lignes[i].titre); }},
         {Colonnes::date(), [&](int) { csv.nu(date); }},
         {Graphiques::colonneRecherches(),
          [&](int i) { csv.texte(Estime::TraficPotentielTexte(lignes[i].idor, rapport.volume(lignes[i].idmc))); }},
         {Graphiques::colonneTraficEstime(), trafic}},
        lignes.size(), EcrivainCSV::AvecPointVirgule, EcrivainCSV::SansPointVirgule);
}
