#pragma once

#include <QString>

// Keywords as users type and paste them.

// As engines are asked: letters joined with their accents, single blanks, no mark that nobody sees. Joiners stay, since
// they spell words.
QString motCleNet(const QString &saisi);

// Two keywords with the same key are one. It can be asked for too: it is the same in small letters.
QString cleMotCle(const QString &saisi);
