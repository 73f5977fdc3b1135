#pragma once

#include <QStringList>

// Where the suite writes: all below KORVEL_HOME, or without it in the user's own folders.
// Each path ends with a slash; each folder exists afterwards and is closed to other users.
QString dossierReglages(); // utilisateur.ini, vals.prm, logFile.json
QString dossierDonnees();  // database cluster, exports
QString dossierJournaux(); // logs
QString dossierMachine();  // machine.ini; not created

// Below dossierDonnees(): the exported reports that wait for their delivery.
QString dossierLivraisons();
// The names of the folders there that deliveries made. KORVEL_HOME may have had a "livraisons" of the user's before.
QStringList dossiersDesLivraisons();

// Where the user is first offered to save a report; without KORVEL_HOME among his documents, with their usual rights.
QString dossierRapports();

// KORVEL_HOME, empty when it is unset. The folder exists.
QString korvelHome();

// One path for one folder: absolute and without links.
QString cheminReel(const QString &chemin);

// A file or folder that the suite has put on the disk.
struct TraceSuite
{
    enum Genre {
        FICHIER,
        ARBRE,        // a folder with all that it holds
        DOSSIER,      // goes when it is empty; a link in its place goes too
        DOSSIER_VIDE, // only when it is empty: the user keeps his own things there
    };
    QString racine; // a folder that is not the suite's
    QString chemin; // below it
    Genre genre = FICHIER;
};

// All that the suite writes for this user and that goes with it, in the order to delete it in: never an archive or an
// export. Whoever writes a new file adds it there. `dossierBase` is that of the database server, or empty.
QList<TraceSuite> tracesUtilisateur(const QString &dossierBase);
