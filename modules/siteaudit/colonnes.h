#pragma once

#include "displaykit/tables/ColonneTableau.h"

// What the tables of this screen have in common.

// Of a column that takes what the others leave, where they leave nothing.
inline constexpr int LargeurMinimale = 150;

// At most two decimals, without trailing zeros.
QString texteCentiemes(double valeur);
Cellule celluleLinkRank(double linkRank);
// As browsers show it, with the mark of a redirection.
Cellule celluleAdresse(const QString &url, int etat = 200);
// Of a line that stands for all links between two pages.
Cellule celluleAncre(const QString &ancre, int liens);

// A column of numbers: whole ones, or such with two decimals and perhaps a unit. The title stands at the right like
// them.
template<class Ligne>
ColonneTableau colonneNombre(const QString &titre, const QList<Ligne> &lignes, int Ligne::*nombre, int cle = -1)
{
    return {.titre = titre,
            .cellule = [=](int i) { return celluleNombre(lignes[i].*nombre); },
            .alignement = AlignerDroite,
            .cle = cle};
}
template<class Ligne>
ColonneTableau colonneNombre(const QString &titre, const QList<Ligne> &lignes, double Ligne::*nombre,
                             const QString &unite = {})
{
    return {.titre = titre,
            .cellule = [=](int i) { return CustomCellDraw(texteCentiemes(lignes[i].*nombre) + unite, CelluleNombre); },
            .alignement = AlignerDroite};
}

// A column of counts in a list that may have a row for every page: too many to measure. A click opens what is counted.
template<class Ligne>
ColonneTableau colonneCompte(const QString &titre, const QList<Ligne> &lignes, int Ligne::*nombre,
                             std::function<void(int ligne)> clic = {})
{
    ColonneTableau colonne = colonneNombre(titre, lignes, nombre);
    colonne.largeur = 130;
    colonne.clic = std::move(clic);
    colonne.signe = ColonneTableau::Loupe;
    return colonne;
}
