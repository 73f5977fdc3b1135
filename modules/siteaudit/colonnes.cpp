#include "modules/siteaudit/colonnes.h"

#include "runtime/arrondis.h"
#include "runtime/text/ecritureAdresse.h"

QString texteCentiemes(double valeur)
{
    return QString::number(arrondir(valeur, 2), 'g', 15);
}

Cellule celluleLinkRank(double linkRank)
{
    return CustomCellDraw(texteCentiemes(linkRank), CellulePourcentageSansSigne);
}

Cellule celluleAdresse(const QString &url, int etat)
{
    return CustomCellDraw(adresseLisible(url), etat == 301   ? CelluleRedirection301
                                               : etat == 302 ? CelluleRedirection302
                                               : etat == 303 ? CelluleRedirection303
                                                             : CelluleTexteCourt);
}

Cellule celluleAncre(const QString &ancre, int liens)
{
    const QString nombre = liens > 1 ? QString(" (%1)").arg(liens) : QString();
    return CustomCellDraw((ancre + nombre).trimmed(), CelluleTexteCourt);
}
