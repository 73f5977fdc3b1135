#pragma once

#include "runtime/database/SourceRequetes.h"
#include "runtime/web/ClientSMTP.h"

#include <optional>

// The mail account of the installation, for all mails that the suite sends. The password lies enciphered in the
// database.
class TGestionMail
{
public:
    void Charger(SourceRequetes &base); // without an account: empty, port 25
    void Enregistrer(SourceRequetes &base) const;
    bool EstConfigure() const { return !hote.isEmpty() || !expediteur.isEmpty() || !repondreA.isEmpty(); }
    bool EstComplet() const
    {
        return !hote.isEmpty() && !expediteur.isEmpty() && !repondreA.isEmpty() && !port.isEmpty();
    }
    // For ClientSMTP. Throws when the account isn't complete, or its password can't be read.
    CompteSMTP compte() const;

    QString hote, expediteur, repondreA, utilisateur, motDePasse;
    QString port = "25";
    bool identObligatoire = false;
    CompteSMTP::Securite securite = CompteSMTP::Standard; // without identification there is no TLS

private:
    bool m_illisible = false;
};

// A password as the database holds it; nothing when it was enciphered under another phrase.
std::optional<QString> DechiffrerMotDePasse(const QString &chiffre);

int CompterComptesMail(SourceRequetes &base);
// Its sender, who also gets the reports of an analysis unless the user names somebody else.
QString ExpediteurParDefaut(SourceRequetes &base);
