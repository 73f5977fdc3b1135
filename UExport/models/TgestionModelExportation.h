#pragma once

#include "UExport/models/TUnModelExportation.h"

struct TUnProjetExportation
{
    int idProjet = -1;
    QString nomProjet;
};

// The report models for one kind of analysis, as they were when read. A plain value: a job may fill it and hand it
// over.
class TgestionModelExportation
{
public:
    TgestionModelExportation() = default;
    // Reads `modelesProjet` and `modelesCommuns`.
    TgestionModelExportation(SourceRequetes &base, int idProjet, Genre genre);

    // The name of one of those; empty when there is none.
    QString GetModel(int idProjet, int idModele) const;

    // A new entry of `modelesProjet`; nothing is stored yet.
    TUnModelExportation &Ajouter();
    // These three write at once, and keep `modelesProjet` true. The last two throw ErreurModeleSupprime.
    void Supprimer(SourceRequetes &base, int idProjet, int idModele);
    void Renommer(SourceRequetes &base, int idProjet, int idModele, const QString &nom);
    void SetCSS(SourceRequetes &base, int idProjet, int idModele, int idCss);
    // True when no model of the project, of whatever kind, has this name.
    bool NomLibre(SourceRequetes &base, const QString &nom) const;

    // Reads `modelesPourTous`. Favourites whose model is gone are removed.
    void Charger(SourceRequetes &base);
    // Reads `modelesProjetChoisi`.
    void ChargerType(SourceRequetes &base, int idProjetChoisi);
    // Reads `projets`.
    void ChargerTous(SourceRequetes &base);

    int idProjet = PROJET_SERVEUR;
    Genre genre = Genre::POS;
    QList<TUnModelExportation> modelesProjet, modelesCommuns;
    QList<TUnModelExportation> modelesPourTous; // the common ones, then the favourites of all projects
    QList<TUnModelExportation> modelesProjetChoisi;
    QList<TUnProjetExportation> projets;
};
