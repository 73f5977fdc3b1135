#pragma once

#include <QString>

// Colours and font sizes of a style sheet, as the PDF's styles take them.

// "#000000" for a name that the table doesn't have. The table is not that of browsers.
QString CouleurNommeeVersHex(const QString &nom);
// "255,204,0" for a name, "#ffcc00" or "#fc0"; black for all else.
QString CouleurVersRVB(QString couleur);
// "12" for what can't be read; empty for a number out of all range.
QString TailleVersPoints(const QString &taille);

bool EstNombreReel(const QString &texte);
