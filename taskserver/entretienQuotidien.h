#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

// The upkeep of every day, of the database and of the logs. Each step fails alone.
void entretienQuotidien(TGestionZeltoConnction &base, const QDateTime &maintenant = QDateTime::currentDateTime());
