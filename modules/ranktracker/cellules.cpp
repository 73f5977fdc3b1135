#include "modules/ranktracker/cellules.h"

#include "charts/UGraphGenerique.h"
#include "resources/texts/VariableText.h"

static constexpr int PlaceVariation = 20;

Cellule celluleRang(const RangCompare &rang, bool comparee, const QString &nouveau)
{
    if (rang.inconnu)
        return VariableText::Graphiques::incident();
    const QString texte = QString::number(rang.rang > 0 ? rang.rang : SansPosition);
    if (!comparee)
        return CustomCellDraw(texte, CellulePosition);
    const std::optional<int> variation = rang.variation();
    const QString second = !variation                                             ? QString()
                           : *variation == PositionNouvelle && !nouveau.isEmpty() ? nouveau
                                                                                  : QString::number(*variation);
    // Room for the words "Nouv." and "Disp.", so that the ranks of a column stand under each other.
    return CustomCellDrawEvolution(texte, second, EvolutionPosition, PlaceVariation + 6);
}

Cellule celluleChiffre(const ValeurComparee &chiffre, bool comparee, const QString &unite, const QString &sansVariation)
{
    const auto ecrire = [](double valeur) { return formaterValeur("0.##", valeur); };
    const QString texte = chiffre.valeur ? ecrire(*chiffre.valeur) + unite : "-";
    if (!comparee)
        return CustomCellDraw(texte, CelluleNombre);
    return CustomCellDrawEvolution(texte, chiffre.variation ? ecrire(*chiffre.variation) : sansVariation,
                                   EvolutionReelle, PlaceVariation);
}
