#pragma once

#include "results/positions/RapportPositions.h"

// In how many of the engine and keyword pairs a site stands on top, in per cent. All keywords count; an engine that
// gave nothing for any of them is left out.

enum class TauxPar { Tops = 0, Moteurs = 1, GroupesMC = 2, Sites = 3 };
enum class Top { Dix = 0, Trois = 1, Premier = 2 };

struct FiltreTaux
{
    int site = -1; // not for a division by sites
    int moteur = -1;
    int groupeMC = -1;  // below 1: no filter, for both
    Top top = Top::Dix; // not for a division by tops
};

// In place of a rate that rests on nothing: none of its engines gave anything.
constexpr int TAUX_INCONNU = -1;

struct TauxPresence
{
    QList<int> taux;
    bool incomplets = false; // some requests have failed
};

// By tops: first, top 3, top 10; else one rate for each engine, group or site, in the order of their lists.
TauxPresence CalculerTauxCouverture(SourceRequetes &base, const RapportPositions &rapport, TauxPar par,
                                    const FiltreTaux &filtre);
