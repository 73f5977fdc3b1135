#pragma once

#include "UExport/models/TUnModelExportation.h"
#include "projects/FormatRapport.h"
#include "reporting/ContexteExport.h"

// The file that an export writes.
struct FichierRapport
{
    using Format = FormatRapport::Code;
    using enum FormatRapport::Code;

    Format format = HTML;
    QString dossier = {};
    QString nom = {}; // without extension

    // From the path that the user chose, whatever extension he gave it; with `defaut` where no name is left.
    static FichierRapport choisi(Format format, const QString &chemin, const QString &defaut);

    QString extension() const; // without its dot
    QString chemin() const;
    // What to ask before writing, as HTML; empty where nothing is in the way.
    QString question() const;
    // On a worker: loads the report and writes it. CSV data need no model.
    void ecrire(const ContexteExport &contexte, const TUnModelExportation &modele) const;
};
