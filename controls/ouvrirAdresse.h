#pragma once

#include <QString>

// In the user's browser. Anything but a web address is left alone: a link's target may come from outside.
void ouvrirAdresse(const QString &adresse);

// A help text without the sentences that send the reader to an address that is not set.
QString sansLiensVides(QString html);
