#pragma once

#include "results/site/RapportSite.h"

#include <array>

inline constexpr int NbDistances = 6; // one to five clicks, and more

// How far the pages of a group, or of the site, lie from the home page.
struct TInfoDPAUnGroupe
{
    // Of the pages beyond the home page.
    double part(int distance) const { return partEnPourCent(parDistance[distance], horsAccueil); }
    void compter(int profondeur);

    int idGroupe = TousLesGroupes;
    QString nom = {};
    int pages = 0, horsAccueil = 0;
    std::array<int, NbDistances> parDistance = {};
};

struct TInfoDPAGroupes
{
    static TInfoDPAGroupes Charger(SourceRequetes &base, const RapportSite &rapport);
    // Those that tables and charts of distances show: with a page beyond the home page.
    QList<TInfoDPAUnGroupe> groupesHorsAccueil() const;

    TInfoDPAUnGroupe site;
    QList<TInfoDPAUnGroupe> groupes; // in the project's order
};

// "pages à 2 clics"
QString libelleDistance(int distance, bool surDeuxLignes = false);
