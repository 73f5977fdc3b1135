#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

class ServeurBase;

// What every program does before anything else with the database: starts the suite's server where it doesn't
// run, and makes or upgrades the shared schema. The first start takes some seconds, so a program with windows
// calls it from a job.
std::unique_ptr<TGestionZeltoConnction> ouvrirBase();

// The same in two steps, for the task server, which tells how far it is. The first one runs no statement yet.
std::unique_ptr<TGestionZeltoConnction> demarrerBase();
void preparerSchemaCommun(SourceRequetes &base);

// Starts that server. Connections with these values follow it to another port or password.
ParamsConnexion demarrerServeur(ServeurBase serveur);
