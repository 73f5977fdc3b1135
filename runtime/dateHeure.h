#pragma once

#include <QDateTime>

// Dates of the suite are wall-clock dates without a time zone. In the hour that the clocks skip in spring a local
// QDateTime is invalid, or later by an hour from Qt 6.7 on; this one keeps its hour, and is the right moment to compare
// with.
QDateTime dateHeure(QDate jour, QTime heure);

// What a clock on the wall shows at that moment. Such dates are compared with each other alone.
QDateTime heureMurale(const QDateTime &moment);

// When to try again, so many seconds later, and how many milliseconds are left until then. Both count on the wall
// clock: in the autumn hour that comes twice, 02:10 would else be an hour after 02:10, and due at once.
QDateTime prochainEssai(const QDateTime &depuis, int secondes);
qint64 attenteAvant(const QDateTime &essai, const QDateTime &maintenant = QDateTime::currentDateTime());
