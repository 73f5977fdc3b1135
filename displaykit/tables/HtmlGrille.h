#pragma once

#include <QString>

class Grille;

// The grid as the clipboard and mails take it: a style block and a table of the shown cells, in their order. The
// second fixed row and the floating foot only repeat group headings and are left out.
QString htmlGrille(const Grille &grille);
