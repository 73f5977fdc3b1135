#pragma once

#include <QString>

// The folder of the running program, with a final slash.
QString dossierProgramme();
