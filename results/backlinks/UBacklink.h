#pragma once

#include "results/backlinks/RapportLiens.h"
#include "results/backlinks/mesures.h"

// The links of a report, grouped and one by one. Lost links, and their PageRanks, are those of the report before.

struct DemandeLiens
{
    int site = 0; // its place in the report
    ModeLiens mode = ModeLiens::Tous;
    AxeLiens axe = AxeLiens::Sites;
};

struct GroupeLiens
{
    QString cle;         // what its links are asked by; that of a linking site is its id
    QString libelle;     // site, page, anchor in its most frequent spelling, or PageRank
    int pr = PR_ATTENDU; // of a linking site its own, else the best of the linking pages
    MesuresLiens mesures;
    // A site or page that had no link before (gained), or has none any more (lost).
    bool entier = false;
};

// Most links first. With `cle` that group alone.
QList<GroupeLiens> getTableauAnalyse(SourceRequetes &base, const RapportLiens &rapport, const DemandeLiens &demande,
                                     const std::optional<QString> &cle = std::nullopt);
// As lists show it: a site without its protocol, a page of the site itself as "../page".
QString nomGroupe(const RapportLiens &rapport, const DemandeLiens &demande, const GroupeLiens &groupe);
QString titreGroupes(AxeLiens axe);

struct TNotoriete_Lien
{
    QString siteLiant, pageLiante;
    int pr = PR_ATTENDU; // of the linking page
    double linkJuice = 0;
    QString pageLiee, ancre;
};
using TTab_Notoriete_Lien = QList<TNotoriete_Lien>;

// The links of one group, best PageRank first.
TTab_Notoriete_Lien chargerLiens(SourceRequetes &base, const RapportLiens &rapport, const DemandeLiens &demande,
                                 const QString &cle);
// Every link to every site, as SQL_popularite::tous_les_liens names its columns. There may be a million.
TZeltoQuery getListeBacklinks(SourceRequetes &base, const RapportLiens &rapport);

// By the id of the linking site.
QHash<int, int> pageRanksDesSitesLiants(SourceRequetes &base, int projet, int rapport);
