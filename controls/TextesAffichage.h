#pragma once

#include "runtime/text/AdressesWeb.h"

#include <QDateTime>
#include <QString>

// Numbers, dates and addresses as screens and reports write them.

// How long ago (or how far ahead) a moment is, in short: "il y a 3 mois".
QString TexteDepuis(const QDateTime &moment, const QDateTime &maintenant = QDateTime::currentDateTime());
// The moment as seen from now: "dans 2 jours", "hier à 14h05".
QString TexteDateRelative(const QDateTime &moment, const QDateTime &maintenant = QDateTime::currentDateTime());

// A score that may be missing ("-1" or empty) or still awaited ("-2").
QString TexteNoteSur10(const QString &note);
// "1234567.5 %" becomes "1 234 567.5 %".
QString GrouperParTrois(const QString &texte);
// The number at the start of a text, whatever its decimal separator; 0 without one.
double LireNombre(const QString &texte);
int ValeurChiffre(QChar c);

// Bold parts of an HTML text in colour: dark blue and blue on the screens, green and orange in the page audit, which
// also keeps a lone "< " readable.
QString ColorerGras1(const QString &html);
QString ColorerGras2(const QString &html);
QString ColorerGrasURL1(const QString &html);
QString ColorerGrasURL2(const QString &html);
