#include "runtime/dateHeure.h"

QDateTime dateHeure(QDate jour, QTime heure)
{
    const QDateTime locale(jour, heure);
    if (locale.isValid() || !jour.isValid() || !heure.isValid())
        return locale;
    return QDateTime(jour, heure, Qt::OffsetFromUTC, QDateTime(jour.addDays(-1), QTime(12, 0)).offsetFromUtc());
}
