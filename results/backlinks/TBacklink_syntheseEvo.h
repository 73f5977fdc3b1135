#pragma once

#include "results/backlinks/RapportLiens.h"

#include <array>
#include <optional>

enum class CourbeLiens { Liens, SitesLiants, LinkJuice, NouveauxLiens };

struct TUnBacklink_syntheseEvo
{
    // None for a site without any link, or that this report didn't cover.
    std::optional<double> valeur(CourbeLiens courbe, int site) const;

    int idRapport = -1;
    QDateTime date;
    QList<std::array<double, 4>> valeurs; // by site and curve; below 0: none
};

// The sites of a report over the finished reports of its analysis, up to itself.
struct TBacklink_syntheseEvo
{
    TBacklink_syntheseEvo(SourceRequetes &base, const RapportLiens &rapport);

    bool aDesValeurs(CourbeLiens courbe) const; // for any site

    QList<TUnBacklink_syntheseEvo> rapports; // oldest first
};
