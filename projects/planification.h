#pragma once

#include <QDateTime>
#include <QString>

// The schedule string of a profile: a kind digit, then for kind 0 (once) a date and time, for the others
// the time and what belongs to the kind:
//
//   02019-03-01 10:00:00   once
//   109:30                 daily
//   209:30024              weekly, on Monday, Wednesday and Friday
//   307:0015               monthly, on the 15th; 5, 6 and 7: every 2, 3 and 6 months
//   414:003                every two weeks, on Thursday
//
// The first run that is not before `reference`, nor before `maintenant`; invalid when there is none.
QDateTime Planification_CalculNextRapp(const QString &programmation, const QDateTime &reference,
                                       const QDateTime &maintenant = QDateTime::currentDateTime());

// The runs of the next six months, or a single one at any date to come; and the next run, which may lie beyond them or
// in the past.
struct Programmes
{
    QDateTime prochain;
    QList<QDateTime> dates;
};
Programmes calculerProgrammes(const QString &programmation, const QDateTime &maintenant);
