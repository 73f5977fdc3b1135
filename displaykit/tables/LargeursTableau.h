#pragma once

#include "displaykit/tables/EtatTableau.h"

#include <functional>

// The widths of a table's columns: fixed ones, those that share the free width, the one that takes the rest, and for
// all others what their cells need. Widths come from the cells once, when a filling ends; a new size of the grid only
// shares the free width again.
class LargeursTableau
{
public:
    explicit LargeursTableau(EtatTableau &etat) : m_etat(etat) {}

    void ajuster();
    // The columns that follow the grid's width.
    void suivreLargeur();

    // What the columns of the list and the stretch column can share; -1 counts all columns as taken.
    int largeurLibre(const std::function<bool(int colonne)> &comptee) const;

private:
    void partager();
    void repartir();
    void ceder(int manque, int minimum);

    EtatTableau &m_etat;
};
