#pragma once

#include <QString>

// Searches a month and visits that a rank brings, from two fixed tables: the share of clicks of each rank and the
// weight of each engine. -1 (as a text "-"): it can't be told, for want of a volume or of the engine's weight.
class TGestionnaireTraficEstime
{
public:
    static int TraficEstime(int idOr, int volume, int position);
    static int TraficPotentiel(int idOr, int volume);
    static QString TraficEstimeTexte(int idOr, int volume, int position);
    static QString TraficPotentielTexte(int idOr, int volume);
};
