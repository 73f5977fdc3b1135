#pragma once

#include "platform/installation/Installation.h"

#include <QVersionNumber>

class ServeurBase;

// Whether an installation holds what the suite needs. Nothing is changed. Each test stops at its first fault and throws
// an Erreur that names the file.
class TTestDossier
{
public:
    // Major, minor and release count; what follows doesn't.
    static bool VersionAuMoins(const QVersionNumber &version, const QVersionNumber &exigee);
    // The program is there, and its answer to --version is at least that. It waits for the answer.
    static bool FichierConforme(const QString &programme, const QVersionNumber &exigee);

    static void validerPresenceUninstallReg(const Installation &installation); // the record
    static void testDLLRacineSP1();                                            // the loaded libraries
    static void testDLLBinSP1(const Installation &installation);               // the files in lib/korvel
    static void testPGSQLSP1(const ServeurBase &serveur);                      // PostgreSQL's programs
};
