#pragma once

#include "results/leaders/TgestionEvoLeaders.h"

struct TAnacPages
{
    QString adresse;
    QString chemin; // "./page" on the leader's own host, else the address
    QString part;   // of the leader's index; "-" when its pages score nothing
};

struct TAnacGroupe : TEvoLeader
{
    QList<TAnacPages> pages = {};
};

// Some leaders by rank, the unranked last, each with its pages. `filtre` is the one that they were ranked with.
QList<TAnacGroupe> chargerMeilleuresPages(SourceRequetes &base, const RapportLeaders &rapport,
                                          const QList<TEvoLeader> &leaders, const FiltreLeaders &filtre = {});
