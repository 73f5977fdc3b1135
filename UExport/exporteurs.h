#pragma once

#include "UExport/frame/TExportGenerique.h"

// All that a caller knows of the reports of one kind of analysis.
struct Exporteur
{
    Genre genre;
    std::unique_ptr<TExportGenerique> (*fabrique)();
    QString (*NomFichierCSV)();
    IdsRapport exemple; // what previews show as example data
    OptionsExport options = {};

    std::unique_ptr<TExportGenerique> creer() const;
};

// Null for a kind that has no reports to export.
const Exporteur *exporteur(Genre genre);
