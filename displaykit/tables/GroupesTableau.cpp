#include "displaykit/tables/GroupesTableau.h"

#include <QScopedValueRollback>

// Ranks are places in the list of shown rows, so that a search leaves the headings right.

bool GroupesTableau::actif() const
{
    return m_etat.colonneNiveau >= 0 && m_etat.colonneNiveau < m_etat.grille->nombreColonnes() &&
           m_etat.grille->lignesFixes() == 2;
}

bool GroupesTableau::estTitre(int rang) const
{
    return m_etat.estLigneGroupe(m_etat.grille->lignesAffichees()[size_t(rang)]);
}

int GroupesTableau::titreAvant(int rang) const
{
    for (int r = rang - 1; r >= 0; --r)
        if (estTitre(r))
            return r;
    return -1;
}

int GroupesTableau::titreDepuis(int rang) const
{
    for (int r = rang; r < m_etat.grille->nombreAffichees(); ++r)
        if (estTitre(r))
            return r;
    return -1;
}

void GroupesTableau::copier(int source, int cible)
{
    Grille &grille = *m_etat.grille;
    for (int c = 0; c < grille.nombreColonnes(); ++c)
        grille.setTexte(c, cible, grille.texte(c, source));
}

void GroupesTableau::ajuster()
{
    Grille &grille = *m_etat.grille;
    if (m_enCours || m_etat.colonneNiveau < 0)
        return;
    const QScopedValueRollback enCours(m_enCours, true);
    const int pied = grille.nombreLignes() - 1;
    const bool avecPied = actif() && pied > 2;
    grille.setPiedFlottant(avecPied);
    // The first heading would stand twice: the fixed row shows it.
    const bool groupes = actif() && grille.nombreAffichees() > 0 && estTitre(0);
    grille.setRangMinimal(groupes ? 1 : 0);
    int suivant = -1;
    if (groupes) {
        const int haut = grille.rangLigne(grille.premiereLigne());
        const int titre = titreAvant(haut);
        if (titre >= 0)
            copier(grille.lignesAffichees()[size_t(titre)], 1);
        suivant = titreDepuis(haut + grille.nombreVisibles());
    }
    if (!avecPied)
        return;
    if (suivant >= 0)
        copier(grille.lignesAffichees()[size_t(suivant)], pied);
    grille.masquerLigne(pied, suivant < 0);
}

void GroupesTableau::cliquer(int ligne)
{
    Grille &grille = *m_etat.grille;
    if (!actif() || grille.nombreAffichees() == 0 || !estTitre(0))
        return;
    const int haut = grille.rangLigne(grille.premiereLigne());
    const int visibles = grille.nombreVisibles();
    int vers = -1;
    if (grille.piedFlottant() && ligne == grille.nombreLignes() - 1) {
        const int titre = titreDepuis(haut + visibles);
        if (titre >= 0) {
            const int suivant = titreDepuis(titre + 1);
            const int fin = suivant >= 0 ? suivant : grille.nombreAffichees();
            vers = fin - titre > visibles ? titre : fin - visibles;
        }
    } else if (ligne == 1) {
        vers = titreAvant(haut);
    }
    if (vers >= 0)
        grille.setPremiereLigne(grille.lignesAffichees()[size_t(vers)]);
    ajuster();
}
