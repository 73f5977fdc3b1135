#include "runtime/database/formatsSQL.h"

#include "platform/Erreur.h"
#include "runtime/dateHeure.h"

QString DateVersSQL(const QDateTime &date)
{
    return date.toString("yyyy-MM-dd");
}

QString DateHeureVersSQL(const QDateTime &date)
{
    return date.toString("yyyy-MM-dd HH:mm:ss");
}

QString DateVersAAAAMMJJ(const QDateTime &date)
{
    return date.toString("yyyyMMdd");
}

QString MaintenantSQL()
{
    return DateHeureVersSQL(QDateTime::currentDateTime());
}

QString BoolVersSQL(bool valeur)
{
    return valeur ? "true" : "false";
}

static QString retourner(const QString &date, QString &heure)
{
    QStringList parties = date.trimmed().split('/');
    const qsizetype blanc = parties.last().indexOf(' ');
    heure = blanc < 0 ? " 00:00:00" : parties.last().mid(blanc);
    if (blanc >= 0)
        parties.last().truncate(blanc);
    for (qsizetype i = 0; i < parties.size() - 1; ++i)
        parties[i] = parties[i].rightJustified(2, '0');
    return parties.value(2) + '-' + parties.value(1) + '-' + parties.value(0);
}

QString DateFrVersSQLCourte(const QString &date)
{
    QString heure;
    return retourner(date, heure);
}

QString DateFrVersSQLLongue(const QString &date)
{
    QString heure;
    const QString jour = retourner(date, heure);
    return jour + heure;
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

QString RetirerAccents(QString texte)
{
    static const QString accents = "ÀÁÂÃÄÅàáâãäåÒÓÔÕÖØòóôõöøÈÉÊËèéêëÇçÌÍÎÏìíîïÙÚÛÜùúûüÿÑñ",
                         lettres = "AAAAAAaaaaaaOOOOOOooooooEEEEeeeeCcIIIIiiiiUUUUuuuuyNn";
    for (QChar &c : texte)
        if (const qsizetype i = accents.indexOf(c); i >= 0)
            c = lettres[i];
    return texte;
}
