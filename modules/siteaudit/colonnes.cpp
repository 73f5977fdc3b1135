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
    Cellule cellule = CustomCellDraw(ancre, CelluleTexteCourt);
    if (liens > 1)
        cellule.second = QString(ancre.isEmpty() ? "(%1)" : " (%1)").arg(liens);
    cellule.texte += cellule.second;
    return cellule;
}
