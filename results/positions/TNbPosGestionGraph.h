#pragma once

#include "projects/TGestionMC.h"
#include "projects/constantes.h"
#include "querystores/TdatasetOR.h"
#include "runtime/database/SourceRequetes.h"

struct TNbPosRapport
{
    int id = -1;
    QDateTime date;
    bool incomplet = false; // a request that the filter lets pass has failed
};

// How many ranks within a range each site of a report held over the reports of its analysis.
class TNbPosGestionGraph
{
public:
    struct Filtre
    {
        const TListeMC *groupe = nullptr;
        int idOr = -1;
        int posDebut = 1, posFin = 11; // one past the last rank
        int nbMois = 0;                // 0: all reports
    };
    // Up to the report of `ids`, or without one to the newest.
    void Charger(SourceRequetes &base, const TdatasetOR &dataset, const IdsRapport &ids, const Filtre &filtre,
                 QDate aujourdhui = QDate::currentDate());

    // As it was loaded, without the group.
    const Filtre &filtre() const { return m_filtre; }
    const QList<TNbPosRapport> &rapports() const { return m_rapports; }
    // By the places of the site and of the report.
    int nombre(int site, int rapport) const { return m_resultats.value(site).value(rapport); }

private:
    Filtre m_filtre;
    QList<TNbPosRapport> m_rapports;
    QList<QList<int>> m_resultats;
};
