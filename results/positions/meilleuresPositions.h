#pragma once

#include "projects/TGestionMC.h"
#include "results/positions/PositionsTrouvees.h"
#include "results/positions/valeursComparees.h"

#include <array>

// The best rank of each site on each engine for each keyword, and the cross table that lays these three axes out on
// two. Nothing here runs a statement.

enum class Axe { MotsCles = 0, Moteurs = 1, Sites = 2 };

class CubeMeilleurePos
{
public:
    using Places = std::array<int, 3>; // in the lists of the dataset, by Axe

    // What the dataset doesn't name is left out, of both reports.
    CubeMeilleurePos(const TdatasetOR &dataset, const PositionsTrouvees &rapport,
                     const PositionsTrouvees *precedent = nullptr);

    const TdatasetOR &dataset() const { return m_dataset; }
    const RangCompare &rang(const Places &places) const { return m_rangs[indice(places)]; }

private:
    qsizetype indice(const Places &places) const;

    TdatasetOR m_dataset;
    QList<RangCompare> m_rangs;
};

struct GrilleMeilleurePos
{
    struct Element
    {
        int id = -1;
        QString nom;
    };
    struct Ligne : Element
    {
        bool titre = false;       // opens a group, and has no ranks
        QList<RangCompare> rangs; // by column
    };

    Axe axeColonnes = Axe::Sites, axeLignes = Axe::MotsCles, axeGroupes = Axe::Moteurs;
    QString coin; // the one item that was chosen; such a table has no groups
    QList<Element> colonnes;
    QList<Ligne> lignes;

    // "URL 3": what stands for a column above a legend. The first column is 0.
    QString libelleCourt(int colonne) const;
};

// `id` 0 makes a group of each item of `regroupement`; another shows that item alone. By keywords, minus the id of a
// keyword group shows its keywords. The longer of the two other axes runs downwards.
GrilleMeilleurePos construireGrilleMeilleuresPositions(const CubeMeilleurePos &cube, const TGestionMC &groupes,
                                                       Axe regroupement, int id);
