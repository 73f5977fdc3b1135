#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

// The database upkeep of every day. Each step fails alone.
void entretienQuotidien(TGestionZeltoConnction &base, const QDateTime &maintenant = QDateTime::currentDateTime());
