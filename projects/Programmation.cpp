#include "projects/Programmation.h"

#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/dateHeure.h"

#include <QRegularExpression>
#include <QTimeZone>

// --- The text

static std::optional<Programmation> lireTexte(const QString &texte)
{
    static const QRegularExpression uneFois("^0([0-9]{4}-[0-9]{2}-[0-9]{2})(?: ([0-9:]+))?$"),
        autres("^([1-7])([0-9]{1,2}:[0-9]{2})(.*)$");
    Programmation p;
    if (const auto m = uneFois.match(texte); m.hasMatch()) {
        p.rythme = Programmation::UNE_FOIS;
        p.date = QDate::fromString(m.captured(1), Qt::ISODate);
        p.heure = m.captured(2).isEmpty() ? QTime(0, 0) : QTime::fromString(m.captured(2), Qt::ISODate);
        return p.date.isValid() && p.heure.isValid() ? std::optional(p) : std::nullopt;
    }
    const auto m = autres.match(texte);
    if (!m.hasMatch())
        return {};
    p.rythme = Programmation::Rythme(m.captured(1).toInt());
    p.heure = QTime::fromString(m.captured(2), "H:mm");
    const QString suite = m.captured(3);
    if (p.rythme == Programmation::HEBDOMADAIRE || p.rythme == Programmation::DEUX_SEMAINES) {
        for (int jour = 0; jour < 7; ++jour)
            if (suite.contains(QString::number(jour)))
                p.jours << jour;
        if (p.jours.isEmpty())
            return {};
    }
    if (Programmation::moisEntre(p.rythme) > 0)
        p.jourDuMois = suite.toInt();
    const bool sense = p.heure.isValid() && p.jourDuMois >= 1 && p.jourDuMois <= 31;
    return sense ? std::optional(p) : std::nullopt;
}

Programmation Programmation::uneFois(const QDateTime &moment)
{
    const QTime heure = moment.time();
    return {.rythme = UNE_FOIS, .heure = QTime(heure.hour(), heure.minute(), heure.second()), .date = moment.date()};
}

Programmation Programmation::lire(const QString &texte)
{
    if (texte.isEmpty())
        return {};
    const std::optional<Programmation> lue = lireTexte(texte);
    if (!lue)
        writeLog("U_BackprojetProfils.Planification_CalculNextRapp -> Except 2 " + texte);
    return lue.value_or(Programmation());
}

QString Programmation::texte() const
{
    const QString debut = QString::number(rythme) + heure.toString("HH:mm");
    switch (rythme) {
    case AUCUN:
        return {};
    case UNE_FOIS:
        return '0' + date.toString("yyyy-MM-dd") + heure.toString(" HH:mm:ss");
    case QUOTIDIEN:
        return debut;
    case HEBDOMADAIRE:
    case DEUX_SEMAINES: {
        QString chiffres;
        for (int jour : jours)
            chiffres += QString::number(jour);
        return debut + chiffres;
    }
    case MENSUEL:
    case DEUX_MOIS:
    case TROIS_MOIS:
    case SIX_MOIS:
        return debut + QString::number(jourDuMois);
    }
    return {};
}

int Programmation::moisEntre(Rythme rythme)
{
    switch (rythme) {
    case MENSUEL:
        return 1;
    case DEUX_MOIS:
        return 2;
    case TROIS_MOIS:
        return 3;
    case SIX_MOIS:
        return 6;
    case AUCUN:
    case UNE_FOIS:
    case QUOTIDIEN:
    case HEBDOMADAIRE:
    case DEUX_SEMAINES:
        break;
    }
    return 0;
}

// --- The dates

// Months are counted from year 0.
static int numeroDuMois(const QDate &date)
{
    return date.year() * 12 + date.month() - 1;
}

static QDate premierDuMois(int mois)
{
    return QDate(mois / 12, mois % 12 + 1, 1);
}

// Of a month that is too short, the last day; the day after it when the interval began in another year.
static QDate jourDansLeMois(int mois, int jour, int avant)
{
    const QDate premier = premierDuMois(mois);
    if (jour <= premier.daysInMonth())
        return premier.addDays(jour - 1);
    return mois / 12 == avant / 12 ? premier.addDays(premier.daysInMonth() - 1) : premier.addMonths(1);
}

// A run on the 1st may be that of the month before, which was too short.
static int moisDeLExecution(const QDate &execution, int jour)
{
    const int mois = numeroDuMois(execution);
    return execution.day() == 1 && jour > premierDuMois(mois - 1).daysInMonth() ? mois - 1 : mois;
}

bool Programmation::contient(const QDateTime &execution) const
{
    if (execution.time() != heure)
        return false;
    const QDate jour = execution.date();
    switch (rythme) {
    case AUCUN:
    case UNE_FOIS:
        return false;
    case QUOTIDIEN:
        return true;
    case HEBDOMADAIRE:
    case DEUX_SEMAINES:
        return jours.contains(jour.dayOfWeek() - 1);
    case MENSUEL:
    case DEUX_MOIS:
    case TROIS_MOIS:
    case SIX_MOIS:
        return jour.day() == std::min(jourDuMois, jour.daysInMonth()) ||
               moisDeLExecution(jour, jourDuMois) != numeroDuMois(jour);
    }
    return false;
}

// The run before (-1) or after (1) one of them.
QDate Programmation::voisine(const QDate &execution, int sens) const
{
    switch (rythme) {
    case AUCUN:
    case UNE_FOIS:
        return {};
    case QUOTIDIEN:
        return execution.addDays(sens);
    case HEBDOMADAIRE:
    case DEUX_SEMAINES: {
        const qsizetype rang = jours.indexOf(execution.dayOfWeek() - 1) + sens;
        const bool memeSemaine = rang >= 0 && rang < jours.size();
        const int jour = memeSemaine ? jours[rang] : sens > 0 ? jours.first() : jours.last();
        const int semaines = memeSemaine ? 0 : rythme == HEBDOMADAIRE ? 1 : 2;
        return execution.addDays(1 - execution.dayOfWeek() + 7 * semaines * sens + jour);
    }
    case MENSUEL:
    case DEUX_MOIS:
    case TROIS_MOIS:
    case SIX_MOIS: {
        const int pas = moisEntre(rythme), mois = moisDeLExecution(execution, jourDuMois) + pas * sens;
        return jourDansLeMois(mois, jourDuMois, mois - pas);
    }
    }
    return {};
}

QDateTime Programmation::suivante(const QDateTime &execution) const
{
    return contient(execution) ? dateHeure(voisine(execution.date(), 1), heure) : prochaine(execution.addSecs(60));
}

QDateTime Programmation::prochaine(const QDateTime &reference) const
{
    const QDate jour = reference.date();
    const bool passee = heure < reference.time(); // for today
    switch (rythme) {
    case AUCUN:
        return {};
    case UNE_FOIS:
        return date < jour || (date == jour && passee) ? QDateTime() : dateHeure(date, heure);
    case QUOTIDIEN:
        return dateHeure(jour.addDays(passee), heure);
    case HEBDOMADAIRE:
    case DEUX_SEMAINES: {
        QDate premier;
        for (int j : jours) {
            QDate candidat = jour.addDays(j + 1 - jour.dayOfWeek());
            if (candidat < jour || (candidat == jour && passee))
                candidat = candidat.addDays(rythme == HEBDOMADAIRE ? 7 : 14);
            if (!premier.isValid() || candidat < premier)
                premier = candidat;
        }
        return dateHeure(premier, heure);
    }
    case MENSUEL:
    case DEUX_MOIS:
    case TROIS_MOIS:
    case SIX_MOIS: {
        if (jourDuMois > jour.daysInMonth())
            return dateHeure(premierDuMois(numeroDuMois(jour) + 1), heure);
        const QDate candidat(jour.year(), jour.month(), jourDuMois);
        return dateHeure(candidat < jour || (candidat == jour && passee) ? voisine(candidat, 1) : candidat, heure);
    }
    }
    return {};
}

QDateTime Programmation::prochaine(const QDateTime &reference, const QDateTime &prevue) const
{
    const QDateTime limite = heureMurale(reference);
    if (rythme == AUCUN)
        return {};
    if (heureMurale(prevue) >= limite)
        return prevue;
    if (rythme == UNE_FOIS)
        return {}; // it is over, also where a technician had moved it
    if (!contient(prevue))
        return prochaine(reference);
    QDate jour = prevue.date();
    while (QDateTime(jour, heure, QTimeZone::utc()) < limite)
        jour = voisine(jour, 1);
    return dateHeure(jour, heure);
}

QDateTime Programmation::ramener(const QDateTime &reference, const QDateTime &prevue) const
{
    if (!contient(prevue)) // a technician can move a run
        return prevue;
    const QDateTime limite = heureMurale(reference);
    const auto avant = [this](const QDate &jour) { return QDateTime(voisine(jour, -1), heure, QTimeZone::utc()); };
    QDate jour = prevue.date();
    if (avant(jour) > limite.addSecs(RECUL_HORLOGE))
        while (avant(jour) >= limite)
            jour = voisine(jour, -1);
    return dateHeure(jour, heure);
}
