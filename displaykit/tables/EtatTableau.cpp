/*
 * Derives answers from the table's state without changing it: which columns sort, which rows head
 * a group, which help message belongs to a cell and how a cell is aligned. The sort and heading
 * tests ask the grid, so it must still exist when they run.
 */
#include "displaykit/tables/EtatTableau.h"

#include <algorithm>

namespace {

int alignementGenre(int genre)
{
    switch (genre) {
    case CellulePosition:
    case CelluleVariation:
    case CelluleScore:
        return AlignerCentre;
    case CelluleRang:
    case CelluleNombre:
    case CellulePageRank:
        return AlignerDroite;
    default:
        return AlignerGauche;
    }
}

int alignementEvolution(int genre)
{
    switch (genre) {
    case EvolutionTexte:
    case EvolutionReelle:
    case EvolutionRang:
    case EvolutionSigne:
    case EvolutionInverse:
        return AlignerDroite;
    case EvolutionPosition:
    case EvolutionGrandNombre:
    case EvolutionMedaille:
        return AlignerCentre;
    default:
        return AlignerGauche;
    }
}

} // namespace

bool EtatTableau::estColonneTri(int colonne) const
{
    if (!triable)
        return false;
    const auto &tris = grille->criteresTri();
    return std::any_of(tris.begin(), tris.end(), [colonne](const CritereTri &t) { return t.colonne == colonne; });
}

bool EtatTableau::estLigneGroupe(int ligne) const
{
    // An empty estTitre stops the test first, as calling an empty std::function throws.
    return estTitre && !estEntete(ligne) && (estTitreRepete(ligne) || estTitre(ligne));
}

bool EtatTableau::estTitreRepete(int ligne) const
{
    // Row 1 repeats a heading only when a second row is fixed below the header.
    return (ligne == 1 && grille->lignesFixes() > 1) || ligne >= grille->debutPied();
}

bool EtatTableau::estValeurNonNulle(int colonne, const QString &texte) const
{
    if (!colonnesValeurNulle.contains(colonne))
        return false;
    // The comparison is exact: "0.0" counts as a value.
    const bool nulle = texte.isEmpty() || texte == u"0" || texte == u"0 %" || texte == u"0%";
    return !nulle || valeursNullesAcceptees;
}

const TMessageAideTableau *EtatTableau::messageAide(int colonne, int ligne) const
{
    const auto trouve = std::find_if(messagesAide.begin(), messagesAide.end(), [=](const TMessageAideTableau &m) {
        return m.colonne == colonne && m.ligne == ligne;
    });
    // Points into messagesAide, so a change to that list can invalidate it.
    return trouve == messagesAide.end() ? nullptr : &*trouve;
}

int EtatTableau::alignement(int colonne, const Cellule &cellule) const
{
    if (!alignements.isEmpty()) {
        const auto choisi = alignements.constFind(colonne);
        if (choisi != alignements.constEnd())
            return *choisi;
    }
    // The genre number is read against the enum that maniere selects.
    return cellule.maniere == Cellule::Evolution ? alignementEvolution(cellule.genre) : alignementGenre(cellule.genre);
}
