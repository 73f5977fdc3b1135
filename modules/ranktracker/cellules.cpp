#include "modules/ranktracker/cellules.h"

#include "charts/UGraphGenerique.h"
#include "controls/TextesAffichage.h"

static constexpr int PlaceVariation = 20;

static QString texteRang(int rang)
{
    return QString::number(rang > 0 ? rang : SansPosition);
}

Cellule celluleRang(int rang)
{
    return CustomCellDraw(texteRang(rang), CellulePosition);
}

Cellule celluleRang(const RangCompare &compare, const QString &nouveau)
{
    const std::optional<int> variation = compare.variation();
    const QString second = !variation                                             ? QString()
                           : *variation == PositionNouvelle && !nouveau.isEmpty() ? nouveau
                                                                                  : QString::number(*variation);
    // Room for the words "Nouv." and "Disp.", so that the ranks of a column stand under each other.
    return CustomCellDrawEvolution(texteRang(compare.rang), second, EvolutionPosition, PlaceVariation + 6);
}

Cellule celluleChiffre(const ValeurComparee &chiffre, bool comparee, const QString &unite, const QString &sansVariation)
{
    const auto ecrire = [](double valeur) { return formaterValeur("0.##", valeur); };
    const QString texte = chiffre.valeur ? ecrire(*chiffre.valeur) + unite : "-";
    if (!comparee)
        return CustomCellDraw(texte, CelluleNombre);
    Cellule cellule =
        CustomCellDrawEvolution(GrouperParTrois(texte), chiffre.variation ? ecrire(*chiffre.variation) : sansVariation,
                                EvolutionReelle, PlaceVariation);
    cellule.tri = cellule.copie = texte;
    return cellule;
}
