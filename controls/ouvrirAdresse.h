#pragma once

#include <QString>

// In the user's browser. Anything but a web address is left alone: a link's target may come from outside.
void ouvrirAdresse(const QString &adresse);
