#pragma once

#include <QString>

// The ending of a rank. English has its own: 1st, 11th, 22nd. Screens and reports spell the French ones differently,
// so they hand them in: that of rank 1 and that of all others.
QString suffixeOrdinal(int rang, const QString &premier, const QString &autre);
