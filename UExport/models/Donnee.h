#pragma once

// What a data block of a report shows: the "t" that its model stores. A number keeps its meaning, so a new one goes to
// the end, whatever its kind of analysis; its row in TGestionExportation.cpp says the rest.
namespace Donnee {
// clang-format off
enum Id {
    // positions
    ListePositions, EvolutionPositions, Scores, EvolutionScores, MeilleuresPositions, NombresDePositions,
    EvolutionNombres, Presence, PerformanceSites, EvolutionPerformance, PerformanceMotsCles, PerformancePages,
    AnalyseDetaillee,
    // leaders
    TableauLeaders, GraphiqueLeaders, MeilleuresPages,
    // index
    PagesIndexees, EvolutionIndexation,
    // backlinks: one for each curve, for each measure and for each grouping, in their order
    EvolutionLiens, EvolutionSitesLiants, EvolutionLinkJuice, EvolutionNouveaux,
    MoyenneLiens, SourcesLiens, SyntheseLiens,
    NombreLiens, NombreSitesLiants, DiversiteSitesLiants, NombrePagesLiees, LiensProfonds, NombreAncres,
    DiversiteAncres, LinkJuice,
    DetailSites, DetailPages, DetailAncres, DetailPageRank,
    // site
    GraphRepertoires, TableauRepertoires, GraphDistance, TableauDistance, GraphGroupes, PageRanks, SyntheseFacteurs,
    BalisesManquantes, BalisesDupliquees, LiensCasses, LiensInternes, Popularite, Ancres, Nofollow, MotsCles,
    // how many there are
    Nombre
};
// clang-format on
} // namespace Donnee
