/*
 * Turns PageRanks and link measures into the texts and cells of the tables, with units, signs and
 * shares.
 */
#include "modules/backlinks/cellules.h"

#include "runtime/arrondis.h"

Cellule cellulePageRank(int pr)
{
    return CustomCellDraw(QString::number(pr), CellulePageRank);
}

QString texteNombre(double valeur)
{
    // Fifteen significant digits hide binary rounding noise: 0.1 + 0.2 gives "0.3".
    return QString::number(valeur, 'g', 15);
}

QString texteMesure(const MesureLiens &mesure, double valeur, ModeLiens mode)
{
    if (mesure.format == MesureLiens::Pourcent)
        return texteNombre(valeur) + " %";
    // Twelve links read "+12" when gained, "-12" when lost and "12" among all links; zero has no
    // sign.
    const bool signe = mesure.id == MesureLiens::Liens && mode != ModeLiens::Tous && valeur != 0;
    return (!signe ? "" : mode == ModeLiens::Gagnes ? "+" : "-") + texteNombre(valeur);
}

Cellule celluleGroupe(const MesureLiens &mesure, const GroupeLiens &groupe, const MesuresLiens &totaux, ModeLiens mode,
                      const QString &style)
{
    const double valeur = groupe.mesures.*mesure.champ;
    const QString texte = texteMesure(mesure, arrondir(valeur, 2), mode);
    if (!mesure.estQuantite())
        return CustomCellDraw(texte, CelluleNombre, style);
    // Five lost links go into the share as -5, to agree with the minus in the text.
    const bool perte = mode == ModeLiens::Perdus && mesure.id == MesureLiens::Liens;
    const double part = partEnPourCent(perte ? -valeur : valeur, totaux.*mesure.champ);
    return CustomCellDrawEvolution(texte, texteNombre(part) + " %", EvolutionReelle, 35, style);
}
