#include "UExport/models/TGestionExportation.h"

#include "resources/texts/VariableTextModelExport.h"
#include "runtime/text/TexteOutils.h"

namespace {

using Filtre = TExportUnFiltre;
constexpr auto TABLEAU = TUneExportation::Tableau;
constexpr auto GRAPHIQUE = TUneExportation::Graphique;
constexpr bool CACHEE = false;

Filtre radio(const QString &libelle, const QStringList &options, int defaut = 0)
{
    return {'a', Filtre::Radio, libelle, options, defaut};
}

Filtre liste(const QString &libelle, const QStringList &options, int defaut = 0)
{
    return {'a', Filtre::Liste, libelle, options, defaut};
}

Filtre coche(const QString &libelle, bool cochee)
{
    return {'a', Filtre::Case, {}, {libelle}, cochee};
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
    using Titre = struct TexteFiltresPOS;
    using Choix = struct TexteOptionsPOS;
    const Filtre principalOuTous = radio(Titre::site(), {Choix::sitePrincipal(), Choix::tousSites()});
    const Filtre tousOuPrincipal = radio(Titre::site(), {Choix::tousSites(), Choix::sitePrincipal()});
    const Filtre periode = liste(
        Titre::periode(),
        {Choix::mois24(), Choix::mois12(), Choix::mois6(), Choix::mois3(), Choix::dernierMois(), Choix::toutAfficher()},
        5);
    const QStringList tops{Choix::top10(), Choix::top3(), Choix::premieres()};
    const Filtre top = radio(Titre::afficher(), tops);
    const Filtre presence =
        radio(Titre::afficher(), {Choix::presenceTop(), Choix::presenceMoteurs(), Choix::presenceGroupes()});
    const Filtre regrouper = radio(Titre::regrouper(), {Choix::moteur(), Choix::site(), Choix::motCle()});
    const Filtre analyse =
        radio(Titre::typeAnalyse(), {Choix::synthese(), Choix::parMoteur(), Choix::parMotCle(), Choix::parGroupe()}, 1);
    const Filtre rang = liste({}, {">= 1", ">= 3", ">= 10", ">= 20", "<= 1", "<= 3", "<= 10", "<= 20"});
    return {
        {0, TABLEAU, filtres({principalOuTous})},
        {1, GRAPHIQUE, filtres({periode}, 'b')},
        {2, TABLEAU, filtres({tousOuPrincipal})},
        {3, GRAPHIQUE, filtres({tousOuPrincipal})},
        {4, TABLEAU,
         filtres({regrouper, si('a', 1, tousOuPrincipal), coche(Choix::evolution(), false),
                  coche(Choix::libellesCourts(), false)})},
        {5, TABLEAU, filtres({analyse, tousOuPrincipal})},
        {6, GRAPHIQUE, filtres({radio(Titre::voir(), tops), periode, principalOuTous})},
        {7, GRAPHIQUE,
         filtres({principalOuTous, si('a', 0, presence), si('a', 1, top), si('b', 1, top), si('b', 2, top),
                  coche(Choix::echelleAuto(), true)})},
        {8, TABLEAU, filtres({tousOuPrincipal})},
        {9, GRAPHIQUE},
        {10, TABLEAU},
        {11, TABLEAU},
        {12, TABLEAU,
         filtres({tousOuPrincipal, coche(Choix::positionsVides(), true), coche(Choix::filtreRang(), false),
                  si('c', 1, rang)})},
    };
}

QList<TUneExportation> concurrence()
{
    using Choix = struct TexteOptionsLEAD;
    const QList<Filtre> sites{
        radio(TexteFiltresLEAD::afficher(), {Choix::sites20(), Choix::sites30(), Choix::sites40(), Choix::sites50()})};
    return {{13, TABLEAU, sites}, {14, GRAPHIQUE, sites}, {15, TABLEAU}};
}

QList<TUneExportation> indexation()
{
    return {{16, TABLEAU}, {17, GRAPHIQUE}};
}

QList<TUneExportation> popularite()
{
    using Choix = struct TexteOptionsNOT;
    const QList<Filtre> liens{radio(TexteFiltresNOT::afficher(), {Choix::tous(), Choix::gagnes(), Choix::perdus()})};
    return {{18, GRAPHIQUE},
            {19, GRAPHIQUE},
            {20, GRAPHIQUE},
            {21, GRAPHIQUE},
            {22, GRAPHIQUE, {}, CACHEE},
            {23, TABLEAU},
            {24, TABLEAU, liens},
            {25, GRAPHIQUE, liens},
            {26, GRAPHIQUE, liens},
            {27, GRAPHIQUE, liens},
            {28, GRAPHIQUE, liens},
            {29, GRAPHIQUE, liens},
            {30, GRAPHIQUE, liens},
            {31, GRAPHIQUE, liens},
            {32, GRAPHIQUE, liens, CACHEE},
            {33, TABLEAU, liens},
            {34, TABLEAU, liens},
            {35, TABLEAU, liens},
            {36, TABLEAU, liens, CACHEE}};
}

QList<TUneExportation> analyseSite()
{
    using Choix = struct TexteOptionsANS;
    const QList<Filtre> pages{radio(TexteFiltresANS::affichage(), {Choix::toutesPages(), Choix::groupes()})};
    const QList<Filtre> balises =
        filtres({coche(Choix::title(), true), coche(Choix::description(), true), coche(Choix::h1(), true)});
    const QList<Filtre> liens = filtres({coche(Choix::liensInternes(), true), coche(Choix::liensSortants(), true)});
    return {{37, GRAPHIQUE},      {38, TABLEAU},          {39, GRAPHIQUE, pages},
            {40, TABLEAU, pages}, {41, GRAPHIQUE},        {42, TABLEAU, {}, CACHEE},
            {43, TABLEAU},        {44, TABLEAU, balises}, {45, TABLEAU, balises},
            {46, TABLEAU, liens}, {47, TABLEAU},          {48, TABLEAU},
            {49, TABLEAU},        {50, TABLEAU},          {51, TABLEAU}};
}

QString option(const TValeurUnBloc &bloc, const Filtre &filtre)
{
    return bloc.Option(QString(QLatin1Char(filtre.lettre)));
}

} // namespace

QString TUneExportation::Nom() const
{
    return id <= 12   ? TexteDonneesPOS[id]
           : id <= 15 ? TexteDonneesLEAD[id - 13]
           : id <= 17 ? TexteDonneesPRES[id - 16]
           : id <= 36 ? TexteDonneesNOT[id - 18]
                      : TexteDonneesANS[id - 37];
}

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
