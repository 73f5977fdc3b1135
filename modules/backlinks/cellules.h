#pragma once

#include "displaykit/tables/Cellule.h"
#include "results/backlinks/UBacklink.h"

Cellule cellulePageRank(int pr);
// Without trailing zeros.
QString texteNombre(double valeur);
// With its unit; a number of links with the sign of its mode.
QString texteMesure(const MesureLiens &mesure, double valeur, ModeLiens mode);
// One measure of a group of links. Links and link juice have their share of the site's beside them.
Cellule celluleGroupe(const MesureLiens &mesure, const GroupeLiens &groupe, const MesuresLiens &totaux, ModeLiens mode,
                      const QString &style);
