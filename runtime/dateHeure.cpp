#include "runtime/dateHeure.h"

#include <QTimeZone>

QDateTime dateHeure(QDate jour, QTime heure)
{
    const QDateTime locale(jour, heure);
    if (!jour.isValid() || !heure.isValid() || (locale.isValid() && locale.time() == heure))
        return locale;
    return QDateTime(jour, heure, QTimeZone(QDateTime(jour.addDays(-1), QTime(12, 0)).offsetFromUtc()));
}

QDateTime heureMurale(const QDateTime &moment)
{
    return QDateTime(moment.date(), moment.time(), QTimeZone::utc());
}

QDateTime prochainEssai(const QDateTime &depuis, int secondes)
{
    const QDateTime murale = heureMurale(depuis).addSecs(secondes);
    return dateHeure(murale.date(), murale.time());
}

qint64 attenteAvant(const QDateTime &essai, const QDateTime &maintenant)
{
    return heureMurale(maintenant).msecsTo(heureMurale(essai));
}
