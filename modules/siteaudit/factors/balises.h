#pragma once

#include "displaykit/tables/ColonneTableau.h"
#include "results/site/facteursBloquants.h"

// What the tables of counts share: a column for each tag, a row for each fault.

inline constexpr int LargeurCompte = 150, LargeurComptes = 700; // of a column, and of the table

Cellule celluleDefaut(EtatBalise defaut);
// Each count with its share of the pages.
ColonneTableau colonneBalise(Balise balise, const SyntheseBalises &comptes, const QList<EtatBalise> &defauts);
