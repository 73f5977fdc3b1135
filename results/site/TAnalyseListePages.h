#pragma once

#include "results/site/RapportSite.h"

#include <array>

inline constexpr int PageRankEnAttente = -2, PageRankInconnu = -1, PageRankMax = 10;

struct TAnalysePage
{
    static TAnalysePage lire(const TZeltoQuery &q);

    int id = 0;
    QString url;
    int etat = 0;
    int sortants = 0, entrants = 0, sortantsExternes = 0;
    int profondeur = 0;
    double linkRank = 0;
    int pageRank = PageRankEnAttente;
    int facteursBloquants = 0;
};

struct TriPages
{
    enum Cle { Adresse, LinkRank, Entrants, Sortants, SortantsExternes, Profondeur, PageRank, FacteursBloquants };
    Cle cle = LinkRank;
    bool decroissant = true;
};

struct FiltrePages
{
    int idGroupe = TousLesGroupes;
    std::optional<int> pageRank = {};
    std::optional<int> distance = {}; // a place in TInfoDPAUnGroupe::parDistance
};

// A list of crawled pages, read one screenful at a time.
struct TAnalyseListePages : Extrait<TAnalysePage>
{
    static constexpr int Taille = 200;

    static TAnalyseListePages ChargerPage(SourceRequetes &base, const RapportSite &rapport, const FiltrePages &filtre,
                                          TriPages tri = {}, const Fenetre &fenetre = {});
    // For lists that don't show the blocking factors: it doesn't wait for them, so they may be 0.
    static TAnalyseListePages ChargerPopularite(SourceRequetes &base, const RapportSite &rapport, int idGroupe,
                                                TriPages tri = {}, const Fenetre &fenetre = {}, int taille = Taille);
    // The pages that link to a page of the site, or to an external address.
    static TAnalyseListePages ChargerLiensVers(SourceRequetes &base, const RapportSite &rapport, bool interne,
                                               int idCible, TriPages tri = {}, const Fenetre &fenetre = {});
    static TAnalyseListePages ChargerBaliseIdentique(SourceRequetes &base, const RapportSite &rapport, Balise balise,
                                                     const QString &texte, TriPages tri = {},
                                                     const Fenetre &fenetre = {});
};

struct RepartitionPR
{
    int pages(int pageRank) const { return nombres[pageRank - PageRankEnAttente]; }
    // Worth showing: a page has one from 0 to 9.
    bool parlante() const;

    std::array<int, PageRankMax - PageRankEnAttente + 1> nombres = {};
};
RepartitionPR ChargerRepartitionPR(SourceRequetes &base, const RapportSite &rapport, int idGroupe = TousLesGroupes);
