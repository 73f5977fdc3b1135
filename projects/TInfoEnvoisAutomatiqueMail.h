#pragma once

#include "projects/FormatRapport.h"
#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// How the reports of an analysis are delivered: not at all, by mail, or by FTP.
class TInfoEnvoisAutomatiqueMail
{
public:
    using enum FormatRapport::Code;

    void Charger(SourceRequetes &base, const IdsRapport &ids);
    void Enregistrer(SourceRequetes &base, const IdsRapport &ids) const;
    QString destinataires() const; // also those in blind copy

    bool envoiActif = false;
    int idProjetModele = -1, idModeleExport = -1; // both -1: the raw data as CSV
    QString mailA, mailCci, mailDe, mailObjet, mailMessage;
    bool envoiFTP = false;
    int typeFTP = HTML;
    QString programmation; // only read here
};

// Base name of an exported report: its date, with mode "1" after the names of project and analysis.
// Without a report id the newest report counts.
QString GetNomFichierExport(SourceRequetes &base, const IdsRapport &ids, const QString &mode);
QString NettoyerNomFichier(QString nom);
// For a file or folder whose name no user checks: also without control characters and leading dots, in 200 bytes.
QString NomFichierSur(const QString &nom);
