#pragma once

#include "collection/SitesSuivis.h"
#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "querystores/enregistrements.h"
#include "runtime/database/SourceRequetes.h"

struct TInfoRapportLead
{
    int id;
    QDateTime date;
};

// A competitor report as it was loaded: what it covers and how its domains are grouped. It holds no weight: each
// scoring takes those of the moment.
//
// A leader is a domain under its id, or a domain group under the negative of its id.
class RapportLeaders
{
public:
    RapportLeaders(SourceRequetes &base, const IdsRapport &ids);

    IdsRapport ids;
    TdatasetOR dataset; // its sites are all those of the project, the main one first, with the ids of their domains
    Tgroupe_ListeMC groupesMC;
    QList<TInfoRapportLead> precedents; // the finished ones, newest first
    QList<TGroupeDomaines> groupes;     // a domain stands in one at most: of several, the last by name
    // A host with accents may have been stored in two spellings, and a site of the project with "www." and without: the
    // id that it counts under, by the other one.
    QHash<int, int> autresEcritures;

    const TGroupeDomaines *groupe(int idLeader) const;
    // The project's sites that a leader stands for. `site` is the address of one that is no group.
    QList<int> sitesDuProjet(int idLeader, const QString &site) const;

private:
    SitesSuivis m_sites;
};

// "- name -"
QString libelleGroupe(const TGroupeDomaines &groupe);
