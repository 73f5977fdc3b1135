#include "modules/siteaudit/factors/balises.h"

#include "resources/texts/VariableTextAnas.h"

using VariableTextAnas::FacteursBloquants;

Cellule celluleDefaut(EtatBalise defaut)
{
    const bool manquante = defaut == EtatBalise::Manquante;
    return CustomCellDraw(manquante ? FacteursBloquants::manquantes() : FacteursBloquants::dupliquees(), CelluleTexte,
                          "G");
}

ColonneTableau colonneBalise(Balise balise, const SyntheseBalises &comptes, const QList<EtatBalise> &defauts)
{
    const auto cellule = [compte = comptes[balise], defauts](int ligne) {
        const bool manquante = defauts[ligne] == EtatBalise::Manquante;
        return CustomCellDrawEvolution(QString::number(manquante ? compte.manquantes : compte.dupliquees),
                                       QString::number(manquante ? compte.partManquantes : compte.partDupliquees) + '%',
                                       EvolutionSigne, 35, "BS");
    };
    return {.titre = nomBalise(balise), .cellule = cellule, .largeur = LargeurCompte, .alignement = AlignerDroite};
}
