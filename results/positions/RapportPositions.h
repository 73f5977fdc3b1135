#pragma once

#include "projects/TGestionGroupesURL.h"
#include "projects/TGestionMC.h"
#include "projects/constantes.h"
#include "querystores/enregistrements.h"
#include "results/positions/IndexDataset.h"
#include "results/positions/PositionsTrouvees.h"
#include "results/positions/TEvoPos.h"
#include "results/positions/ponderations.h"

#include <memory>
#include <mutex>

// A report of rank tracking as it was loaded. It never changes: jobs hold it and read it on any thread, and a change of
// groups or weights makes a new one.
struct RapportPositions
{
    using Ptr = std::shared_ptr<const RapportPositions>;

    IdsRapport ids;
    bool complet = true; // false while it is being collected
    TdatasetOR dataset;  // without its positions: the first table needs none
    IndexDataset index;
    TGestionMC groupesMC; // those that hold a keyword of the report
    TGestionGroupesURL groupesURL;
    TEvoPos comparables; // without rows: which reports it can be compared with

    // Throws when the report is gone. `tous` names the list of all keywords.
    static Ptr charger(SourceRequetes &base, const IdsRapport &ids, bool complet, const QString &tous);
    Ptr avecGroupesMC(SourceRequetes &base) const;
    Ptr avecGroupesURL(SourceRequetes &base) const;
    Ptr avecPonderations(SourceRequetes &base) const;

    Tgroupe_ListeMC listeGroupesMC() const;
    // Whether searches were asked for. One keyword is enough: a failed request says nothing about the others.
    bool avecVolumes() const;
    int volume(int idMc) const; // negative: not known
    // Read by the first job that asks; the others wait for it, also those of the reports made from this one.
    PositionsTrouvees::Ptr positions(SourceRequetes &base) const;
    // The failed requests of this report, and of the compared one, that such a filter lets pass (below 1: no filter).
    QList<RequeteMotCle> echecs(SourceRequetes &base, int moteur, int groupeMC, int idRapportCompare = -1) const;
    // Those of this report that came to their end: all that the filter lets pass, but for `echecs`.
    QList<RequeteMotCle> abouties(int moteur, int groupeMC, const QList<RequeteMotCle> &echecs) const;

private:
    struct Lecture
    {
        std::mutex verrou;
        PositionsTrouvees::Ptr positions;
    };
    std::shared_ptr<Lecture> m_lecture = std::make_shared<Lecture>();
};
