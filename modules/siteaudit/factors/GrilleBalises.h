#pragma once

#include "displaykit/tables/Grille.h"
#include "results/site/facteursBloquants.h"

class TGestionnaireTableau;

// How often each tag is missing or repeated: a column for each tag, a row for each fault, each count with its share.
class GrilleBalises : public Grille
{
public:
    static constexpr int Largeur = 700, LargeurCompte = 150;

    explicit GrilleBalises(const QList<EtatBalise> &defauts);

    // With its table manager, once.
    void equiper(TGestionnaireTableau *tableau);
    TGestionnaireTableau *tableau() const { return m_tableau; }
    void remplir(const SyntheseBalises &comptes);

    EtatBalise defautDe(int ligne) const { return m_defauts.at(ligne - 1); }
    static int colonneDe(Balise balise) { return int(balise) + 1; }
    static Balise baliseDe(int colonne) { return Balise(colonne - 1); }

private:
    Cellule decrire(int colonne, int ligne) const;

    const QList<EtatBalise> m_defauts;
    TGestionnaireTableau *m_tableau = nullptr;
    SyntheseBalises m_comptes;
};
