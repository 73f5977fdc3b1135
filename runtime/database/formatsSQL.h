#pragma once

#include <QDateTime>
#include <QString>

// Dates and booleans as texts: "2019-03-05 10:00:00" in SQL form, "05/03/2019 10:00:00" in French form.
// Statements take typed values; these texts serve files, messages and stored strings.

QString DateVersSQL(const QDateTime &date);
QString DateHeureVersSQL(const QDateTime &date);
QString DateVersAAAAMMJJ(const QDateTime &date); // empty for an invalid date
QString MaintenantSQL();
QString BoolVersSQL(bool valeur);

// From the French form. One digit for day or month is enough; a missing piece is empty.
QString DateFrVersSQLCourte(const QString &date);
QString DateFrVersSQLLongue(const QString &date);

QDateTime SQLVersDateHeure(const QString &texte);     // invalid when the text is no date
QDateTime ConvertirSQLVersDate(const QString &texte); // an error when the text is no date

QString RetirerAccents(QString texte);
