#pragma once

#include "results/site/RapportSite.h"

inline constexpr int TailleMotsCles = 50; // of both lists

struct MotDuSite
{
    int id = 0;
    int rang = 0;
    QString mot;
    int poids = 0;
    int densitePonderee = 0; // per thousand, like `densite`; below 0 where there is none
    int occurrences = 0;
    int densite = 0;
    int pages = 0;
    double partDesPages = 0;
};

struct TriMots
{
    enum Cle { Rang, Mot, Poids, DensitePonderee, Occurrences, Densite, Pages, PartDesPages };
    Cle cle = Rang;
    bool decroissant = false;
};

// The words that the site, or a group of its pages, puts forward. The search ignores case and accents.
Extrait<MotDuSite> ChargerMotsClesSite(SourceRequetes &base, const RapportSite &rapport, int idGroupe = TousLesGroupes,
                                       const Fenetre &fenetre = {}, TriMots tri = {});

struct PageDuMot
{
    int id = 0;
    QString url;
    double poids = 0;
    std::optional<double> densitePonderee; // the word's share in the page's weight
    double linkRank = 0;
    int profondeur = 0;
};
// Greatest weight first.
Extrait<PageDuMot> ChargerPagesMotCle(SourceRequetes &base, const RapportSite &rapport, int idMot,
                                      int idGroupe = TousLesGroupes, const Fenetre &fenetre = {});
