#include "displaykit/tables/GroupesTableau.h"

#include <QScopedValueRollback>

// Ranks are places in the list of shown rows, so that a search leaves the headings right.

bool GroupesTableau::actif() const
{
    return m_etat.estTitre && m_etat.grille->lignesFixes() == 2;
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

void GroupesTableau::repeter(int source, int cible)
{
    if (m_etat.titresRepetes.value(cible, -1) == source)
        return;
    m_etat.titresRepetes.insert(cible, source);
    Grille &grille = *m_etat.grille;
    for (int c = 0; c < grille.nombreColonnes(); ++c)
        grille.setTexte(c, cible, grille.texte(c, source));
    grille.repeindreLigne(cible);
}

// The first row of the foot stands for the first heading below the view, and so on.
int GroupesTableau::titreAnnonce(int lignePied) const
{
    const Grille &grille = *m_etat.grille;
    if (grille.nombreAffichees() == 0 || !estTitre(0))
        return -1;
    int titre = titreDepuis(grille.rangLigne(grille.premiereLigne()) + grille.nombreVisibles());
    for (int l = grille.debutPied(); l < lignePied && titre >= 0; ++l)
        titre = titreDepuis(titre + 1);
    return titre;
}

// Whether the foot has another height afterwards.
bool GroupesTableau::annoncer()
{
    Grille &grille = *m_etat.grille;
    QList<std::pair<int, int>> annonces;
    for (int l = grille.debutPied(); l < grille.nombreLignes(); ++l)
        annonces.append({l, titreAnnonce(l)});
    bool change = false;
    for (const auto &[ligne, titre] : annonces) {
        if (titre >= 0)
            repeter(grille.lignesAffichees()[size_t(titre)], ligne);
        change |= grille.ligneMasquee(ligne) != (titre < 0);
        grille.masquerLigne(ligne, titre < 0);
    }
    return change;
}

void GroupesTableau::ajuster()
{
    Grille &grille = *m_etat.grille;
    if (m_enCours || !m_etat.estTitre)
        return;
    const QScopedValueRollback enCours(m_enCours, true);
    grille.setLignesPied(actif() && grille.nombreLignes() > 2 + m_etat.titresAnnonces ? m_etat.titresAnnonces : 0);
    // The first heading would stand twice: the fixed row shows it.
    const bool groupes = actif() && grille.nombreAffichees() > 0 && estTitre(0);
    grille.setRangMinimal(groupes ? 1 : 0);
    if (const int titre = groupes ? titreAvant(grille.rangLigne(grille.premiereLigne())) : -1; titre >= 0)
        repeter(grille.lignesAffichees()[size_t(titre)], 1);
    if (annoncer())
        annoncer(); // the foot may cover another heading now
}

void GroupesTableau::cliquer(int ligne)
{
    Grille &grille = *m_etat.grille;
    if (!actif() || grille.nombreAffichees() == 0 || !estTitre(0))
        return;
    const int haut = grille.rangLigne(grille.premiereLigne());
    const int visibles = grille.nombreVisibles();
    int vers = -1;
    if (ligne >= grille.debutPied()) {
        const int titre = titreAnnonce(ligne);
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
