#pragma once

#include "displaykit/tables/EtatTableau.h"

// Headings of groups that stay in view, in tables with two fixed rows: the second one shows the heading of the group
// that the user has scrolled into, the last rows announce the next ones at the foot.
class GroupesTableau
{
public:
    explicit GroupesTableau(EtatTableau &etat) : m_etat(etat) {}

    void ajuster();
    void cliquer(int ligne);

private:
    bool actif() const;
    bool estTitre(int rang) const;
    int titreAvant(int rang) const; // -1 when there is none
    int titreDepuis(int rang) const;
    int titreAnnonce(int lignePied) const;
    bool annoncer();
    void repeter(int source, int cible);

    EtatTableau &m_etat;
    bool m_enCours = false;
};
