#include "runtime/dateHeure.h"

#include <QTimeZone>

QDateTime dateHeure(QDate jour, QTime heure)
{
    const QDateTime locale(jour, heure);
    if (!jour.isValid() || !heure.isValid() || (locale.isValid() && locale.time() == heure))
        return locale;
    return QDateTime(jour, heure, QTimeZone(QDateTime(jour.addDays(-1), QTime(12, 0)).offsetFromUtc()));
}
