#pragma once

#include <QDateTime>
#include <QList>
#include <QString>

inline constexpr int RECUL_HORLOGE = 3 * 3600; // a clock that is set back by less, as in autumn, repeats no run

// When an analysis runs by itself. It is stored as a text: the digit of the rhythm, then for a single run its date and
// time, for the others the time and what belongs to the rhythm:
//
//   02019-03-01 10:00:00   once
//   109:30                 daily
//   209:30024              weekly, on Monday, Wednesday and Friday
//   307:0015               monthly, on the 15th; 5, 6 and 7: every 2, 3 and 6 months
//   414:003                every two weeks, on Thursday
struct Programmation
{
    // A new one goes last, since its number is stored. No compiler tells of the two places that name the last one:
    // lireTexte, and dernierRythme in the frame of the schedule.
    enum Rythme {
        AUCUN = -1,
        UNE_FOIS,
        QUOTIDIEN,
        HEBDOMADAIRE,
        MENSUEL,
        DEUX_SEMAINES,
        DEUX_MOIS,
        TROIS_MOIS,
        SIX_MOIS
    };
    Rythme rythme = AUCUN;
    QTime heure = {};
    QDate date = {};       // of a single run
    QList<int> jours = {}; // of the week, in order; Monday is 0
    int jourDuMois = 1;    // a shorter month has its run on its last day, or on the day after

    static Programmation uneFois(const QDateTime &moment);
    static Programmation lire(const QString &texte); // what makes no sense is none
    QString texte() const;                           // empty: none
    bool estVide() const { return rythme == AUCUN; }
    static int moisEntre(Rythme rythme); // 0 for those that don't go by months
    bool operator==(const Programmation &) const = default;

    // The first run that isn't before that moment; invalid when there is none.
    QDateTime prochaine(const QDateTime &reference) const;
    // The same for a schedule under way, whose next run was to be `prevue`: that date stands until it has come, and the
    // schedule moves on by whole intervals alone.
    QDateTime prochaine(const QDateTime &reference, const QDateTime &prevue) const;
    // After a clock that was ahead: a next run that it has put too far comes back.
    QDateTime ramener(const QDateTime &reference, const QDateTime &prevue) const;
    // The run after that one.
    QDateTime suivante(const QDateTime &execution) const;

private:
    bool contient(const QDateTime &execution) const;
    QDate voisine(const QDate &execution, int sens) const;
};
