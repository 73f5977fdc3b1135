#pragma once

#include "runtime/database/TGestionZeltoConnction.h"

// vals.prm: an optional file of overrides, written by hand, that each program reads once at its start.
struct ValsPrm
{
    // Database access; empty when the file says nothing.
    QString PGHOST, PGUSER, PGMDP;
    int PGPORT = 0;
    // Tuning of the task server.
    int SPOOL_MAX_NB_PROCESS_CUSTOM = -1;
    int CRAWL_FORCE_SSL_METHOD = 18;
    int CRAWL_FORCE_TIMEOUT = -1;
    int POP_FORCE_AHREFS_MAX_RETRIEVED_BACKLINKS = -1;

    // The suite then neither makes nor starts a server.
    bool autreServeur() const { return !PGHOST.isEmpty() || PGPORT != 0; }
    void remplacer(ParamsConnexion &params) const;
};

ValsPrm LireValsPrm();
// Reads the file in the first of these folders that has one.
ValsPrm LireValsPrm(const QStringList &dossiers);
// Where else than beside the user's settings the file may lie: a program in a folder "bin" looks above it.
QString dossierValsPrm(QString dossierProgramme);
