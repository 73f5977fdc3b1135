#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

// A report model, named by its project (-1: common to all) and its id.
struct TUnModelExportation
{
    int idProjet = PROJET_SERVEUR;
    int idModele = -1;
    QString nomModele;
    QDateTime dateDernierExport;
    bool favori = false;
    int idCss = 1;
};

// The report models that an analysis of a kind can be delivered with, as they were when read.
class TgestionModelExportation
{
public:
    TgestionModelExportation() = default;
    TgestionModelExportation(SourceRequetes &base, int idProjet, Genre genre);

    // Empty when there is none.
    QString GetModel(int idProjet, int idModele) const;

    QList<TUnModelExportation> modelesProjet, modelesCommuns;
};
