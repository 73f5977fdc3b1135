#include "UExport/models/TGestionExportation.h"

#include "UExport/models/Donnee.h"
#include "resources/texts/VariableTextModelExport.h"
#include "results/backlinks/mesures.h"
#include "results/positions/TSynthesePos.h"
#include "results/positions/meilleuresPositions.h"
#include "results/positions/tauxPresence.h"
#include "results/site/RapportSite.h"
#include "runtime/text/TexteOutils.h"

namespace {

using Filtre = TExportUnFiltre;
using Options = QList<Filtre::Option>;
constexpr auto TABLEAU = TUneExportation::Tableau;
constexpr auto GRAPHIQUE = TUneExportation::Graphique;
constexpr bool CACHEE = false;

Filtre radio(const QString &libelle, const Options &options, int defaut = 0)
{
    return {'a', Filtre::Radio, libelle, options, defaut};
}

Filtre liste(const QString &libelle, const Options &options, int defaut = 0)
{
    return {'a', Filtre::Liste, libelle, options, defaut};
}

Filtre coche(const Filtre::Option &option, bool cochee)
{
    return {'a', Filtre::Case, {}, {option}, cochee};
}

Filtre si(char parent, int valeur, Filtre filtre)
{
    filtre.indiceDependance = parent - 'a';
    filtre.valeurDependance = valeur;
    return filtre;
}

// Gives the filters their letters.
QList<Filtre> filtres(QList<Filtre> suite, char lettre = 'a')
{
    for (Filtre &filtre : suite)
        filtre.lettre = lettre++;
    return suite;
}

QList<TUneExportation> positions()
{
    using Nom = struct TexteDonneesPOS;
    using Titre = struct TexteFiltresPOS;
    using Choix = struct TexteOptionsPOS;
    const Filtre::Option principal{Choix::sitePrincipal(), false}, tous{Choix::tousSites(), true};
    const Filtre principalOuTous = radio(Titre::site(), {principal, tous});
    const Filtre tousOuPrincipal = radio(Titre::site(), {tous, principal});
    const Filtre periode = liste(Titre::periode(),
                                 {{Choix::mois24(), 24},
                                  {Choix::mois12(), 12},
                                  {Choix::mois6(), 6},
                                  {Choix::mois3(), 3},
                                  {Choix::dernierMois(), 1},
                                  {Choix::toutAfficher(), -1}},
                                 5);
    const Options tops{{Choix::top10(), Top::Dix}, {Choix::top3(), Top::Trois}, {Choix::premieres(), Top::Premier}};
    const Filtre top = radio(Titre::afficher(), tops);
    const Filtre presence = radio(Titre::afficher(), {{Choix::presenceTop(), TauxPar::Tops},
                                                      {Choix::presenceMoteurs(), TauxPar::Moteurs},
                                                      {Choix::presenceGroupes(), TauxPar::GroupesMC}});
    const Filtre regrouper =
        radio(Titre::regrouper(),
              {{Choix::moteur(), Axe::Moteurs}, {Choix::site(), Axe::Sites}, {Choix::motCle(), Axe::MotsCles}});
    const Filtre analyse = radio(Titre::typeAnalyse(),
                                 {{Choix::synthese(), TSynthesePos::Standard},
                                  {Choix::parMoteur(), TSynthesePos::ParMoteur},
                                  {Choix::parMotCle(), TSynthesePos::ParMotCle},
                                  {Choix::parGroupe(), TSynthesePos::ParGroupeMC}},
                                 1);
    Options rangs; // below 0: at most
    for (int borne : {1, 3, 10, 20, -1, -3, -10, -20})
        rangs << Filtre::Option{(borne > 0 ? ">= " : "<= ") + QString::number(std::abs(borne)), borne};
    return {
        {Donnee::ListePositions, TABLEAU, Nom::listePositions, filtres({principalOuTous})},
        {Donnee::EvolutionPositions, GRAPHIQUE, Nom::evolutionPositions, filtres({periode}, 'b')},
        {Donnee::Scores, TABLEAU, Nom::scores, filtres({tousOuPrincipal})},
        {Donnee::EvolutionScores, GRAPHIQUE, Nom::evolutionScores, filtres({tousOuPrincipal})},
        {Donnee::MeilleuresPositions, TABLEAU, Nom::meilleuresPositions,
         filtres({regrouper, si('a', 1, tousOuPrincipal), coche(Choix::evolution(), false),
                  coche(Choix::libellesCourts(), false)})},
        {Donnee::NombresDePositions, TABLEAU, Nom::nombresDePositions, filtres({analyse, tousOuPrincipal})},
        {Donnee::EvolutionNombres, GRAPHIQUE, Nom::evolutionNombres,
         filtres({radio(Titre::voir(), tops), periode, principalOuTous})},
        {Donnee::Presence, GRAPHIQUE, Nom::presence,
         filtres({principalOuTous, si('a', 0, presence), si('a', 1, top), si('b', 1, top), si('b', 2, top),
                  coche(Choix::echelleAuto(), true)})},
        {Donnee::PerformanceSites, TABLEAU, Nom::performanceSites, filtres({tousOuPrincipal})},
        {Donnee::EvolutionPerformance, GRAPHIQUE, Nom::evolutionPerformance},
        {Donnee::PerformanceMotsCles, TABLEAU, Nom::performanceMotsCles},
        {Donnee::PerformancePages, TABLEAU, Nom::performancePages},
        {Donnee::AnalyseDetaillee, TABLEAU, Nom::analyseDetaillee,
         filtres({tousOuPrincipal, coche(Choix::positionsVides(), true), coche(Choix::filtreRang(), false),
                  si('c', 1, liste({}, rangs))})},
    };
}

QList<TUneExportation> concurrence()
{
    using Nom = struct TexteDonneesLEAD;
    using Choix = struct TexteOptionsLEAD;
    const QList<Filtre> sites{
        radio(TexteFiltresLEAD::afficher(),
              {{Choix::sites20(), 20}, {Choix::sites30(), 30}, {Choix::sites40(), 40}, {Choix::sites50(), 50}})};
    return {{Donnee::TableauLeaders, TABLEAU, Nom::tableauLeaders, sites},
            {Donnee::GraphiqueLeaders, GRAPHIQUE, Nom::graphiqueLeaders, sites},
            {Donnee::MeilleuresPages, TABLEAU, Nom::meilleuresPages}};
}

QList<TUneExportation> indexation()
{
    using Nom = struct TexteDonneesPRES;
    return {{Donnee::PagesIndexees, TABLEAU, Nom::pagesIndexees},
            {Donnee::EvolutionIndexation, GRAPHIQUE, Nom::evolutionIndexation}};
}

QList<TUneExportation> popularite()
{
    using Nom = struct TexteDonneesNOT;
    using Choix = struct TexteOptionsNOT;
    const QList<Filtre> liens{radio(TexteFiltresNOT::afficher(), {{Choix::tous(), ModeLiens::Tous},
                                                                  {Choix::gagnes(), ModeLiens::Gagnes},
                                                                  {Choix::perdus(), ModeLiens::Perdus}})};
    return {{Donnee::EvolutionLiens, GRAPHIQUE, Nom::evolutionLiens},
            {Donnee::EvolutionSitesLiants, GRAPHIQUE, Nom::evolutionSitesLiants},
            {Donnee::EvolutionLinkJuice, GRAPHIQUE, Nom::evolutionLinkJuice},
            {Donnee::EvolutionNouveaux, GRAPHIQUE, Nom::evolutionNouveaux},
            {Donnee::MoyenneLiens, GRAPHIQUE, Nom::moyenneLiens, {}, CACHEE},
            {Donnee::SourcesLiens, TABLEAU, Nom::sourcesLiens},
            {Donnee::SyntheseLiens, TABLEAU, Nom::syntheseLiens, liens},
            {Donnee::NombreLiens, GRAPHIQUE, Nom::nombreLiens, liens},
            {Donnee::NombreSitesLiants, GRAPHIQUE, Nom::nombreSitesLiants, liens},
            {Donnee::DiversiteSitesLiants, GRAPHIQUE, Nom::diversiteSitesLiants, liens},
            {Donnee::NombrePagesLiees, GRAPHIQUE, Nom::nombrePagesLiees, liens},
            {Donnee::LiensProfonds, GRAPHIQUE, Nom::liensProfonds, liens},
            {Donnee::NombreAncres, GRAPHIQUE, Nom::nombreAncres, liens},
            {Donnee::DiversiteAncres, GRAPHIQUE, Nom::diversiteAncres, liens},
            {Donnee::LinkJuice, GRAPHIQUE, Nom::linkJuice, liens, CACHEE},
            {Donnee::DetailSites, TABLEAU, Nom::detailSites, liens},
            {Donnee::DetailPages, TABLEAU, Nom::detailPages, liens},
            {Donnee::DetailAncres, TABLEAU, Nom::detailAncres, liens},
            {Donnee::DetailPageRank, TABLEAU, Nom::detailPageRank, liens, CACHEE}};
}

QList<TUneExportation> analyseSite()
{
    using Nom = struct TexteDonneesANS;
    using Choix = struct TexteOptionsANS;
    const QList<Filtre> pages{
        radio(TexteFiltresANS::affichage(), {{Choix::toutesPages(), true}, {Choix::groupes(), false}})};
    const QList<Filtre> balises =
        filtres({coche({Choix::title(), Balise::Title}, true), coche({Choix::description(), Balise::Description}, true),
                 coche({Choix::h1(), Balise::H1}, true)});
    const QList<Filtre> liens = filtres({coche(Choix::liensInternes(), true), coche(Choix::liensSortants(), true)});
    return {{Donnee::GraphRepertoires, GRAPHIQUE, Nom::graphRepertoires},
            {Donnee::TableauRepertoires, TABLEAU, Nom::tableauRepertoires},
            {Donnee::GraphDistance, GRAPHIQUE, Nom::graphDistance, pages},
            {Donnee::TableauDistance, TABLEAU, Nom::tableauDistance, pages},
            {Donnee::GraphGroupes, GRAPHIQUE, Nom::graphGroupes},
            {Donnee::PageRanks, TABLEAU, Nom::pageRanks, {}, CACHEE},
            {Donnee::SyntheseFacteurs, TABLEAU, Nom::syntheseFacteurs},
            {Donnee::BalisesManquantes, TABLEAU, Nom::balisesManquantes, balises},
            {Donnee::BalisesDupliquees, TABLEAU, Nom::balisesDupliquees, balises},
            {Donnee::LiensCasses, TABLEAU, Nom::liensCasses, liens},
            {Donnee::LiensInternes, TABLEAU, Nom::liensInternes},
            {Donnee::Popularite, TABLEAU, Nom::popularite},
            {Donnee::Ancres, TABLEAU, Nom::ancres},
            {Donnee::Nofollow, TABLEAU, Nom::nofollow},
            {Donnee::MotsCles, TABLEAU, Nom::motsCles}};
}

QString option(const TValeurUnBloc &bloc, const Filtre &filtre)
{
    return bloc.Option(QString(QLatin1Char(filtre.lettre)));
}

} // namespace

int TUneExportation::ValeurFiltre(const TValeurUnBloc &bloc, char lettre) const
{
    const auto filtre = std::ranges::find(filtres, lettre, &Filtre::lettre);
    if (filtre == filtres.end())
        return -1;
    if (const QString valeur = option(bloc, *filtre); !valeur.isEmpty()) {
        bool lu = false;
        const int choix = valeur.toInt(&lu);
        return lu && EstEntier(valeur) ? choix : -1;
    }
    if (!filtre->estDependant())
        return filtre->defaut;

    // Defaults are followed one level up, no further.
    const Filtre &parent = filtres[filtre->indiceDependance];
    QString valeurParent = option(bloc, parent);
    if (valeurParent.isEmpty() && !parent.estDependant())
        valeurParent = QString::number(parent.defaut);
    return valeurParent == QString::number(filtre->valeurDependance) ? filtre->defaut : -1;
}

int TUneExportation::ValeurOption(const TValeurUnBloc &bloc, char lettre, int sinon) const
{
    const auto filtre = std::ranges::find(filtres, lettre, &Filtre::lettre);
    return filtre == filtres.end() ? sinon : filtre->options.value(ValeurFiltre(bloc, lettre), {{}, sinon}).valeur;
}

TGestionExportation::TGestionExportation()
    : modules{{indiceModele(Genre::POS), positions()},
              {indiceModele(Genre::LEAD), concurrence()},
              {indiceModele(Genre::PRES), indexation()},
              {indiceModele(Genre::NOT), popularite()},
              {indiceModele(Genre::ANS), analyseSite()}}
{
}

const TUneExportation *TGestionExportation::Exportation(int id) const
{
    for (const TExportationModule &module : modules)
        for (const TUneExportation &exportation : module.exportations)
            if (exportation.id == id)
                return &exportation;
    return nullptr;
}

const TExportationModule *TGestionExportation::Module(int id) const
{
    const auto module = std::ranges::find(modules, id, &TExportationModule::id);
    return module == modules.end() ? nullptr : &*module;
}
