#pragma once

#include <QDateTime>

// Dates of the suite are wall-clock dates without a time zone. In the hour that the clocks skip in spring a local
// QDateTime is invalid, or later by an hour from Qt 6.7 on; this one keeps its hour, and is the right moment to compare
// with.
QDateTime dateHeure(QDate jour, QTime heure);
