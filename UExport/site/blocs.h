#pragma once

#include "UExport/frame/Description.h"
#include "results/site/TInfoDPAGroupes.h"

// The data blocks of a site audit.
struct BlocsSite
{
    // structure.cpp
    Description graphRepertoires() const;
    Description repertoires() const;
    Description graphDistance(bool toutLeSite) const;
    Description distance(bool toutLeSite) const;
    Description graphGroupes() const;
    Description pageRanks() const;
    // facteurs.cpp
    Description facteursBloquants() const;
    Description balisesManquantes(const QList<Balise> &balises) const;
    Description balisesDupliquees(const QList<Balise> &balises) const;
    Description liensCasses(bool internes, bool externes) const;
    // liens.cpp
    Description syntheseLiens() const;
    Description popularite() const;
    Description ancres() const;
    Description nofollow() const;
    Description motsCles() const;

    const TInfoDPAGroupes &distances() const;

    SourceRequetes &base;
    const RapportSite &rapport;
    std::optional<TInfoDPAGroupes> &distancesLues; // by the first block that shows them
    bool pdf;
    QString separateurDecimal;
};

inline constexpr int LignesParListe = 25;
