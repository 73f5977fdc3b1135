#pragma once

#include <QString>

// In the user's browser. Anything but a web address is left alone: a link's target may come from outside.
void ouvrirAdresse(const QString &adresse);

// A help text without those of its links whose address is not set.
QString sansLiensVides(QString html);
