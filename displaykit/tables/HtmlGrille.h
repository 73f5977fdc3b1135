#pragma once

#include <QString>

#include <functional>

class Grille;

// The grid as the clipboard and mails take it: a style block and a table of the shown cells, in their order. The
// second fixed row and the floating foot only repeat group headings and are left out.
//
// `texte` says what a cell is to read where the grid holds a code for it.
QString htmlGrille(const Grille &grille, const std::function<QString(int colonne, int ligne)> &texte = {});
