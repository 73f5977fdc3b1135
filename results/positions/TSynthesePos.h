#pragma once

#include "results/positions/IntervalleSynthese.h"
#include "results/positions/RapportPositions.h"

struct TUnResultatSyntPos
{
    int nombre = 0;
    std::optional<int> variation; // none without a compared report, and where a request of either has failed
};

// A site, or under it an engine, a keyword or a keyword group.
struct TUneLigneResultatSyntPos
{
    int id = -1;
    QString nom;
    QList<TUnResultatSyntPos> resultats; // by column
    bool inconnue = false;               // none of its requests came to its end or ranked a site
};

// By keyword groups a site has no figures of its own: groups overlap, and need not hold every keyword.
struct TUneLigneResultatSyntPosURL : TUneLigneResultatSyntPos
{
    QList<TUneLigneResultatSyntPos> sousLignes;
};

// How many positions each site of a report holds in each column, by one statement, and one for failures.
struct TSynthesePos
{
    enum Repartition { Standard = 0, ParMoteur = 1, ParMotCle = 2, ParGroupeMC = 3 };
    struct Filtre
    {
        Repartition repartition = Standard;
        int moteur = -1, groupeMC = -1; // below 1 for all
        int idRapportCompare = -1;      // below 1, or the report itself, for none
    };

    TSynthesePos() = default;
    TSynthesePos(SourceRequetes &base, const RapportPositions &rapport, const IntervallesSynthese &intervalles,
                 const Filtre &filtre);

    // The header above the names of the rows.
    QString entete() const;
    // What the user must know of failed requests; empty without any.
    QString avis() const;

    IntervallesSynthese intervalles;
    Repartition repartition = Standard;
    QList<TUneLigneResultatSyntPosURL> lignes; // in the order of the report, like the rows under each
    bool comparee = false;
    bool incomplete = false; // requests of one of the reports have failed: the rows that they concern have no variation
};
