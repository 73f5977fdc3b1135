#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

// The throw-away database server of a run of tests. A former one that an interrupted run left is cleared away.
void demarrerServeurEssais();
void arreterServeurEssais();

// Its maintenance database. The one that tests copy is krvglobal.
ParamsConnexion serveurEssais();

// A folder that user postgres can pass through. It is removed after the run.
QString dossierEssais();
