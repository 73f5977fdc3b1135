#pragma once

#include "results/backlinks/RapportLiens.h"

// How many links each source announced for the sites of a report, and how many stand on the linking pages.
struct TBacklink_synthese
{
    static constexpr qint64 Rien = -1;

    // `idRapport` is the report itself or the one before it; sites and sources are those of `rapport` either way.
    TBacklink_synthese(SourceRequetes &base, const RapportLiens &rapport, int idRapport);

    // A row of the table: each source, the average, the confirmed links.
    QList<qint64> nombres(int site) const { return nbParSource[site] + QList{moyenne[site], confirmes[site]}; }

    // Of a number in that row against the report before: none where that one has nothing to compare with. Nor has an
    // average where other sources answered: it would fall by all the links of a source that was out of reach.
    std::optional<qint64> variation(const TBacklink_synthese &avant, int site, int colonne) const;

    QList<QList<qint64>> nbParSource; // by site and source
    QList<qint64> moyenne;            // of the sources that gave a number
    QList<qint64> confirmes;
};
