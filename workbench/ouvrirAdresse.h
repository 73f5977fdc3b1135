#pragma once

#include "controls/ouvrirAdresse.h"

// A page of the maker's: its address is a setting of the machine, empty by default.
QString adressePage(const QString &reglage);
