#include "runtime/database/formatsSQL.h"

#include "platform/Erreur.h"
#include "runtime/dateHeure.h"

QString DateHeureVersSQL(const QDateTime &date)
{
    return date.toString("yyyy-MM-dd HH:mm:ss");
}

QString DateVersAAAAMMJJ(QDate date)
{
    return date.toString("yyyyMMdd");
}

static QDateTime lire(const QString &texte, bool avecHeure)
{
    return dateHeure(QDate::fromString(texte.left(10), "yyyy-MM-dd"),
                     avecHeure ? QTime::fromString(texte.mid(11, 8), "HH:mm:ss") : QTime(0, 0));
}

QDateTime SQLVersDateHeure(const QString &texte)
{
    const bool avecHeure = texte.size() >= 13;
    const QDateTime date = lire(texte, avecHeure);
    return avecHeure && !QTime::fromString(texte.mid(11, 8), "HH:mm:ss").isValid() ? QDateTime() : date;
}

QDateTime ConvertirSQLVersDate(const QString &texte)
{
    const QDateTime date = SQLVersDateHeure(texte.trimmed());
    if (!date.isValid())
        throw Erreur("Date invalide : " + texte);
    return date;
}
