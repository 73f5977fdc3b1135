#pragma once

#include "runtime/database/SourceRequetes.h"
#include "runtime/web/TFtpObject.h"

// The FTP account that scheduled reports go to: nine global parameters, the password enciphered.
class ParametresFTP
{
public:
    void Charger(SourceRequetes &base);
    void Enregistrer(SourceRequetes &base) const; // without a server, all nine are emptied
    // Throws when there is no account, or its password can't be read.
    void Verifier() const;

    CompteFTP compte;
    bool arborescence = false; // a folder for each project, and in it one for each module
    QString mailAlerte;

private:
    bool m_illisible = false;
};
