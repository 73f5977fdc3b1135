#pragma once

#include <QString>

// A page of the maker's: its address is a setting of the machine, empty by default.
QString adressePage(const QString &reglage);
// In the user's browser. Anything but a web address is left alone.
void ouvrirAdresse(const QString &adresse);
