#pragma once

#include "runtime/TGestionZeltoConnction.h"

// What every program does before anything else with the database: starts the suite's server where it doesn't
// run, and makes or upgrades the shared schema. The first start takes some seconds, so a program with windows
// calls it from a job.
std::unique_ptr<TGestionZeltoConnction> ouvrirBase();
