#pragma once

#include <QString>

class Grille;
class TGraphiqueEcran;

// What the copy buttons put on the clipboard. On the main thread only.

// An HTML table, and for those who take plain text alone a line a row with tabs between the cells.
void CopierHTMLFragment(const QString &html);
// The shown cells, as htmlGrille writes them.
void CopierTableau(const Grille &grille);
// As it stands on the screen.
void CopierGraphique(const TGraphiqueEcran &graphique);

// On X11 a copy lives as long as its program. Hands it over to the desktop's clipboard manager, when there is one, and
// waits for that a second at most: for programs that end with exit().
void ConserverPressePapiers();
