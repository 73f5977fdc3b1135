#pragma once

#include "maintenance/SuiviTravail.h"
#include "runtime/database/SourceRequetes.h"

// Writes one project, or with PROJET_SERVEUR the whole database, as it is at one moment, while others go on writing.
// After a failure the folder is as it was.
void sauvegarder(SourceRequetes &base, int idProjet, const QString &fichier, SuiviTravail &avancement);

// The whole database into the folder of the settings; the oldest automatic archives there go.
void sauvegarderAutomatiquement(SourceRequetes &base, SuiviTravail &avancement,
                                const QDateTime &maintenant = QDateTime::currentDateTime());
void noterDerniereSauvegarde(SourceRequetes &base);
