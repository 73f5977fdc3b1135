#pragma once

#include <QString>

// Colours and font sizes of a style sheet, as the PDF's styles take them.

// "#F88017" for "Dark Orange"; empty for a name that the table doesn't have. The table is not that of browsers.
QString CouleurNommeeVersHex(const QString &nom);
// "255,204,0" for all that CSS knows as a colour; a fourth number is its opacity, of 255. The table above comes first.
// Empty for what can't be read.
QString CouleurVersRVB(const QString &texte);
// "12" for what can't be read; empty for a number out of all range.
QString TailleVersPoints(const QString &taille);

bool EstNombreReel(const QString &texte);
