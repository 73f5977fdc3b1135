#pragma once

#include "runtime/database/SourceRequetes.h"

#include <QMap>

// When the automatic backup runs. It is stored as a kind digit, hour, minute and what belongs to the kind:
//
//   02330     every day at 23:30
//   1083015   on Monday (1) and Friday (5) at 08:30
//   2003031   on the 31st, or the last day of a shorter month, at 00:30
struct PlanSauvegarde
{
    enum Genre { AUCUN = -1, QUOTIDIEN, HEBDOMADAIRE, MENSUEL };
    Genre genre = AUCUN;
    QTime heure = QTime(23, 0);
    QList<int> jours; // of the week, in order; Monday is 1
    int jourDuMois = 1;

    static PlanSauvegarde lire(const QString &chaine); // what makes no sense is no plan
    QString chaine() const;
    // The first date after that moment; invalid without a plan.
    QDateTime GetDateProchaineSauvegarde(const QDateTime &apres) const;
};

// The four global parameters of the automatic backup.
struct ReglagesSauvegarde
{
    PlanSauvegarde plan;
    QString dossier;
    int copies = 2;
    QString aPrevenir; // mail addresses, as typed

    // From the database itself: the workbench may just have written them.
    static ReglagesSauvegarde lire(SourceRequetes &base);
    // What to store. Without a plan, the three others keep their values.
    QMap<QString, QString> parametres() const;
};

// Older versions stored the backslashes of a path as a word.
QString lireChemin(QString stocke);

// The automatic backup has failed and waits for its next attempt, or for the user. Until its task is gone, which may
// take days, no other backup, import or restore is taken.
bool sauvegardeEnIncident(SourceRequetes &base);
