#pragma once

#include <QString>

#include <array>

// All links of a report, or those gained or lost since the report before.
enum class ModeLiens { Tous, Gagnes, Perdus };
// What the links to a site are grouped by.
enum class AxeLiens { Sites, Pages, Ancres, PageRank };

// What is measured of a set of links. Nothing is rounded, so that shares of it are right.
struct MesuresLiens
{
    double nbliens = 0, nbsitesliants = 0, dispersion = 0, nbpagesliees = 0;
    double tauxliensprofonds = 0, nbancres = 0, diversiteancres = 0, linkjuice = 0;
};

using TexteNoto = QString (*)();
struct TexteParMode
{
    TexteNoto tous, gagnes, perdus;
    QString operator()(ModeLiens mode) const;
};

// Of a bar, with [*NB*]; none: the bare number.
struct EtiquetteLiens
{
    TexteNoto une, plusieurs;
};

struct MesureLiens
{
    enum Id { Liens, SitesLiants, Dispersion, PagesLiees, LiensProfonds, Ancres, DiversiteAncres, LinkJuice };
    enum Format { Nombre, Pourcent, Reel };

    // As a synthesis shows it: percentages with one decimal, link juice with two.
    double valeur(const MesuresLiens &mesures) const;
    int decimales() const { return format == Nombre ? 0 : format == Pourcent ? 1 : 2; }
    // Links and link juice add up: a group has a share of the site's.
    bool estQuantite() const { return id == Liens || id == LinkJuice; }
    // False where the grouping says it already: the number of anchors of one anchor.
    bool utilePour(AxeLiens axe) const;

    Id id;
    double MesuresLiens::*champ;
    Format format;
    AxeLiens detail; // what a click on it opens
    TexteNoto nom, nomLong, aide;
    EtiquetteLiens etiquette;
    TexteParMode titre, titreAxe, titreRapport, aideRapport;
};

// In the order of their ids, which is that of every table.
const std::array<MesureLiens, 8> &mesuresLiens();
