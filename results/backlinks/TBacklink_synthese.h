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

    // Of such a number against the report before: none where that one has nothing to compare with.
    static std::optional<qint64> variation(qint64 nombre, qint64 avant)
    {
        return nombre != Rien && avant > 0 ? std::optional(nombre - avant) : std::nullopt;
    }

    QList<QList<qint64>> nbParSource; // by site and source
    QList<qint64> moyenne;            // over all sources, also those that gave nothing
    QList<qint64> confirmes;
};
