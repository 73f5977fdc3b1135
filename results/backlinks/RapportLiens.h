#pragma once

#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

// A loaded backlink report, for screen and exporter.
struct RapportLiens
{
    using Ptr = std::shared_ptr<const RapportLiens>;
    // Throws when the report is gone.
    static Ptr charger(SourceRequetes &base, const IdsRapport &ids);

    const QList<TindUrl> &sites() const { return dataset.urls; } // the project's own first
    const QList<TindOr> &sources() const { return dataset.moteurs; }
    QString nomSite(int site) const; // without its protocol
    bool avecPrecedent() const { return idPrecedent != -1; }
    // For whatever shows a change: how many pages could not be read in one of the two reports that are compared, and
    // which sources have failed, or answered for the first time. Empty when there are none.
    QString avis() const;

    IdsRapport ids;
    TdatasetOR dataset;
    int idPrecedent = -1; // the finished report before it in its analysis
    QDateTime datePrecedent;
    int nonLues = 0, nonLuesAvant = 0;        // linking pages
    QStringList muettes = {}, nouvelles = {}; // sources
};
