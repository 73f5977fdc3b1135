#pragma once

#include <QString>

// The address of an outside service, without a "/" at its end: that of the machine's setting, else its usual one.
QString adresseReglee(const QString &reglage, const QString &defaut);
