#pragma once

#include "displaykit/tables/EtatTableau.h"
#include "displaykit/tables/RechercheTableau.h"

#include <optional>

// One column of a table: all that a screen says about it. Rows count from 0 and stay in the screen's own types. The
// functions are asked for as long as the table shows them, so they own what they read.
struct ColonneTableau
{
    // What the cells need, what the other columns leave, an equal share of that, what they leave but no less than the
    // cells need (up to half of the table for a first column that stays in view); or a number of pixels.
    enum Largeur { Contenu = 0, Reste = -1, Partagee = -2, ResteEntier = -3 };
    // What tells that a cell can be clicked, beside the cursor: nothing, a magnifier on every value but zero, or on
    // zero too, a lit cell.
    enum Signe { Main, Loupe, LoupeToujours, Fond };

    Cellule titre = {}; // mostly a text
    std::function<Cellule(int ligne)> cellule = {};
    bool visible = true;
    QString aide = {}; // the balloon of the title
    int largeur = Contenu;
    int largeurMinimale = 0; // where a column has a share; it isn't measured then
    bool cede = false;       // narrows before the one that takes the rest loses its least width
    std::optional<AlignementTableau> alignement = {}; // of title and cells; else each has that of its kind
    std::optional<Qt::SortOrder> ordre = {};          // the table's, until the user chooses another
    std::optional<RechercheTableau::Placement> recherche = {};
    int cle = -1; // what the screen knows the column by: the key of a sort in the database, a measure

    // Clicks. The narrowest thing under the mouse answers: a cell's button, its text, the cell, then the row.
    std::function<void(int ligne)> clic = {};
    Signe signe = Main;
    std::function<void(int ligne)> clicTexte = {};
    std::function<void(int ligne)> clicBouton = {};
    QString bouton = {}; // the caption of one that comes up under the mouse; else the kind of cell draws it
    std::function<void()> clicTitre = {};
    std::function<void()> choisir = {}; // one column is chosen: by its title, or by a cell that does nothing else

    // Its cells decide its width, or at least how narrow it gets.
    bool mesuree() const
    {
        return visible && largeurMinimale <= 0 && (largeur == Contenu || largeur == Reste || largeur == ResteEntier);
    }
};
