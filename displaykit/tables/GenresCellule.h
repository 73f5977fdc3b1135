#pragma once

#include "displaykit/tables/DessinCellule.h"

// Draws the content of a cell of a kind and gives the width it needs, 0 for none.
int dessinerGenre(DessinCellule &d, int genre);

// Shared with the evolution cells.
int dessinerPosition(DessinCellule &d, const QString &texte);
int dessinerRang(DessinCellule &d, const QString &texte);

// Kinds that draw themselves in the header row too, where all others show a title.
constexpr bool genreDessineEntete(int genre)
{
    return genre == CelluleAjoutColonne || genre == CelluleAjouter || genre == CelluleRetirer ||
           genre == CelluleTitreAvecLien;
}
