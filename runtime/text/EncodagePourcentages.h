#pragma once

#include <QString>

// Texts in and out of the addresses of search engines, which differ in what they read. A whole web address is written
// by runtime/text/ecritureAdresse.h.

// Form encoding in Windows-1252, "l'été" as "l%27%E9t%E9"; UTF-8 for what Windows-1252 lacks.
QString EncoderURLPlus(const QString &texte);
// UTF-8 for signs and the letters of Windows-1252; other letters stay as they are. Only the tool `texte` calls it.
QString EncoderPourcentages(const QString &texte);
// Undoes the encoding of signs and of the commonest accents; a "+", encoded or not, gives a blank.
QString DecoderCaracteresSpeciaux(const QString &texte);

// The position from 1, or -1.
int PosSansCasse(const QString &cherche, const QString &texte);
