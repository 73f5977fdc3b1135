#pragma once

#include "runtime/database/SourceRequetes.h"

// The mail account of the installation, for all mails that the suite sends. The password lies enciphered in the
// database. The option page keeps the kind of security in front of the user name; readers take it off.
class TGestionMail
{
public:
    void Charger(SourceRequetes &base); // without an account: empty, port 25
    void Enregistrer(SourceRequetes &base) const;
    bool EstConfigure() const { return !hote.isEmpty() || !expediteur.isEmpty() || !repondreA.isEmpty(); }

    QString hote, expediteur, repondreA, utilisateur, motDePasse;
    QString port = "25";
    bool identObligatoire = false;
};

int CompterComptesMail(SourceRequetes &base);
// Its sender, who also gets the reports of an analysis unless the user names somebody else.
QString ExpediteurParDefaut(SourceRequetes &base);
