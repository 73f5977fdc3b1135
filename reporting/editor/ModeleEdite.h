#pragma once

#include "UExport/models/TGestionCSS.h"
#include "UExport/models/TUnModelExportation.h"

// What the editor of a model starts with, and what it stores. For a job.
struct ModeleEdite
{
    // Throws ErreurModeleSupprime, as do the others.
    static ModeleEdite lire(SourceRequetes &base, const TUnModelExportation &modele);
    // False, and nothing stored, when the name is taken.
    bool renommer(SourceRequetes &base, const QString &nom) const;
    // The blocks and the choice of a style sheet: both or neither. False, and nothing stored, when they are no longer
    // those that were read; without `lu` they are replaced all the same.
    bool enregistrer(SourceRequetes &base, const ModeleEdite *lu) const;

    TUnModelExportation modele;
    TValeurModelExportation valeurs;
    TGestionCSS feuilles;
};
