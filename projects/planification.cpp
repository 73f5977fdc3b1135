#include "projects/planification.h"

#include "platform/Erreur.h"
#include "resources/texts/screens/TextesErreurs.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/dateHeure.h"

namespace {
// The computation works on the wall clock alone: as UTC, no time is skipped or doubled.
QDateTime murale(const QDateTime &date)
{
    return QDateTime(date.date(), date.time(), Qt::UTC);
}

int nombre(const QString &texte)
{
    bool bon;
    const int n = texte.toInt(&bon);
    if (!bon)
        throw Erreur("Nombre attendu : " + texte);
    return n;
}

struct Heure
{
    int heures, minutes;
    explicit Heure(const QString &s) : heures(nombre(s.mid(0, 2))), minutes(nombre(s.mid(3, 2))) {}
    QDateTime le(QDate jour) const
    {
        return QDateTime(jour, QTime(0, 0), Qt::UTC).addSecs(heures * 3600 + minutes * 60);
    }
};

QDateTime parSemaines(QString s, const QDateTime &r, int pas)
{
    const qsizetype deuxPoints = s.indexOf(':');
    if (pas == 7 && deuxPoints < 2)
        s.prepend('0');
    const Heure heure(s);
    const int jourSemaine = r.date().dayOfWeek() - 1;
    QDateTime meilleur(QDate(2433, 11, 20), QTime(0, 0), Qt::UTC); // what a string without any day gives
    for (const QChar jour : s.mid(5)) {
        if (!jour.isDigit()) {
            if (pas == 7)
                throw Erreur("Jour attendu");
            writeLog("U_BackprojetProfils.Planification_CalculNextRapp -> Except");
            continue;
        }
        QDateTime candidat = heure.le(r.date().addDays(jour.digitValue() - jourSemaine));
        if (candidat < r)
            candidat = candidat.addDays(pas);
        meilleur = std::min(meilleur, candidat);
    }
    return meilleur;
}

// Day `jour` of a month counted from year 0, or its last day.
QDate jourDuMois(int mois, int jour)
{
    const QDate premier(mois / 12, mois % 12 + 1, 1);
    return premier.addDays(std::min(jour, premier.daysInMonth()) - 1);
}

QDateTime parMois(const QString &s, const QDateTime &r, int pas)
{
    const Heure heure(s);
    if (!QTime(heure.heures, heure.minutes).isValid())
        throw Erreur(TextesErreurs::heureIncorrecte());
    const int jour = nombre(s.mid(5));
    if (jour < 1)
        throw Erreur("Jour incorrect");
    const auto court = [jour](int mois) { return jour > QDate(mois / 12, mois % 12 + 1, 1).daysInMonth(); };

    int mois = r.date().year() * 12 + r.date().month() - 1;
    // A short month has its run on its last day or on the 1st after it. Once that time is past, it is done.
    const bool dernier = r.date().day() == r.date().daysInMonth(), premier = r.date().day() == 1;
    if (r > heure.le(r.date())) {
        if (dernier && court(mois))
            return heure.le(jourDuMois(mois + pas, jour));
        if (premier && court(mois - 1))
            return heure.le(jourDuMois(mois - 1 + pas, jour));
    }
    for (;;) {
        if (court(mois))
            return heure.le(jourDuMois(mois + 1, 1));
        const QDateTime candidat = heure.le(jourDuMois(mois, jour));
        if (r <= candidat)
            return candidat;
        const int annee = mois / 12;
        mois += pas;
        if (mois / 12 == annee)
            return heure.le(jourDuMois(mois, jour));
    }
}

QDateTime prochain(const QString &programmation, const QDateTime &r)
{
    const int genre = nombre(programmation.left(1));
    const QString s = programmation.mid(1);
    switch (genre) {
    case 0: {
        const QDateTime date(QDate::fromString(s.left(10), "yyyy-MM-dd"),
                             s.size() > 10 ? QTime::fromString(s.mid(11), "HH:mm:ss") : QTime(0, 0), Qt::UTC);
        if (!date.isValid())
            throw Erreur("Date incorrecte");
        return date;
    }
    case 1: {
        const QDateTime candidat = Heure(s).le(r.date());
        return candidat < r ? candidat.addDays(1) : candidat;
    }
    case 2:
        return parSemaines(s, r, 7);
    case 4:
        return parSemaines(s, r, 14);
    case 3:
        return parMois(s, r, 1);
    case 5:
        return parMois(s, r, 2);
    case 6:
        return parMois(s, r, 3);
    case 7:
        return parMois(s, r, 6);
    default:
        return {};
    }
}

QDateTime prochainOuRien(const QString &programmation, const QDateTime &r)
{
    if (programmation.isEmpty())
        return {};
    try {
        return prochain(programmation, r);
    } catch (const Erreur &) {
        writeLog("U_BackprojetProfils.Planification_CalculNextRapp -> Except 2 ");
        return {};
    }
}

QDateTime locale(const QDateTime &murale)
{
    return murale.isValid() ? dateHeure(murale.date(), murale.time()) : QDateTime();
}
} // namespace

QDateTime Planification_CalculNextRapp(const QString &programmation, const QDateTime &reference,
                                       const QDateTime &maintenant)
{
    return locale(prochainOuRien(programmation, std::max(murale(reference), murale(maintenant))));
}

Programmes calculerProgrammes(const QString &programmation, const QDateTime &maintenant)
{
    Programmes programmes;
    const QDateTime debut = murale(maintenant), horizon = debut.addMonths(6);
    for (QDateTime courant = debut.addSecs(120); courant < horizon;) {
        const QDateTime date = prochainOuRien(programmation, courant);
        if (!date.isValid())
            break;
        if (!programmes.prochain.isValid())
            programmes.prochain = locale(date);
        if (programmation[0] == '0') { // nothing would plan a single run later, so it counts however near or far
            if (date >= debut)
                programmes.dates.append(locale(date));
            break;
        }
        // Six months after a 31st may be a 1st beyond the horizon. Without that run nothing would plan the next ones.
        if (date < courant || date > (programmes.dates.isEmpty() ? horizon.addMonths(1) : horizon))
            break;
        programmes.dates.append(locale(date));
        courant = date.addSecs(60);
    }
    return programmes;
}
