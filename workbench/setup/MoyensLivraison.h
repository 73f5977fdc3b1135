#pragma once

#include "UExport/models/TgestionModelExportation.h"

// Whether the installation can send mails and upload files.
struct ComptesLivraison
{
    explicit ComptesLivraison(SourceRequetes &base);
    ComptesLivraison() = default;

    bool mail = false, ftp = false;
    QString expediteur;
};

// What the reports of an analysis can be delivered with. Read in a job, before its frame shows.
struct MoyensLivraison
{
    MoyensLivraison(SourceRequetes &base, int idProjet, Genre genre) : modeles(base, idProjet, genre), comptes(base) {}
    MoyensLivraison() = default;

    TgestionModelExportation modeles;
    ComptesLivraison comptes;
};
