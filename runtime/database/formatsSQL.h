#pragma once

#include <QDateTime>
#include <QString>

// Dates as texts: "2019-03-05 10:00:00" in SQL form.
// Statements take typed values; these texts serve files, messages and stored strings.

QString DateHeureVersSQL(const QDateTime &date);
QString DateVersAAAAMMJJ(QDate date); // empty for an invalid date

QDateTime SQLVersDateHeure(const QString &texte);     // invalid when the text is no date
QDateTime ConvertirSQLVersDate(const QString &texte); // an error when the text is no date
