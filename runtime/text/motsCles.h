#pragma once

#include <QString>

// Keywords as users type and paste them.

// As engines are asked: letters joined with their accents, single blanks, no mark that nobody sees. Joiners stay, since
// they spell words.
QString motCleNet(const QString &saisi);
QString motCleMinuscule(const QString &saisi); // the same in small letters

// Two keywords with the same key are one: "d'eau" and Word's "d’eau" too.
QString cleMotCle(const QString &saisi);
