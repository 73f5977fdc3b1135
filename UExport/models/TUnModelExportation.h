#pragma once

#include "UExport/models/TValeurModelExportation.h"

// A report model, named by its project (PROJET_SERVEUR: common to all) and its id. Names lose their backslashes when
// they are stored.
struct TUnModelExportation
{
    int idProjet = PROJET_SERVEUR;
    int idModele = -1; // until it is stored
    Genre genre = Genre::POS;
    QString nomModele = {};
    QDateTime dateDernierExport = {};
    bool favori = false;
    int idCss = 1;

    // Stores it as a new model without blocks, which gives it its id.
    void Enregistrer(SourceRequetes &base);
    // Stores `cible`, which brings its project and name, as a new model with this one's kind, style sheet and blocks:
    // all or nothing.
    void Copier(SourceRequetes &base, TUnModelExportation &cible) const;
    TValeurModelExportation GetValeurs(SourceRequetes &base) const;
    void Supprimer(SourceRequetes &base) const;
    // The names of the analyses that send their reports with it.
    QStringList AnalysesQuiLivrent(SourceRequetes &base) const;
    // A favourite is offered to every project. Marking a model that is gone throws ErreurModeleSupprime.
    void MarquerFavori(SourceRequetes &base);
    void DemarquerFavori(SourceRequetes &base);
};

QString nomSansAntislash(QString nom);
