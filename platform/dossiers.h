#pragma once

#include <QString>

// Where the suite writes: all below KORVEL_HOME, or without it in the user's own folders.
// Each path ends with a slash; each folder exists afterwards and is closed to other users.
QString dossierReglages(); // utilisateur.ini, vals.prm, logFile.json
QString dossierDonnees();  // database cluster, exports
QString dossierJournaux(); // logs
QString dossierMachine();  // machine.ini; not created

// Below dossierDonnees(): the exported reports that wait for their delivery.
QString dossierLivraisons();

// Where the user is first offered to save a report; without KORVEL_HOME among his documents, with their usual rights.
QString dossierRapports();

// KORVEL_HOME, empty when it is unset. The folder exists.
QString korvelHome();

// One path for one folder: absolute and without links.
QString cheminReel(const QString &chemin);
