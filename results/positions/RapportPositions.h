#pragma once

#include "projects/TGestionGroupesURL.h"
#include "projects/TGestionMC.h"
#include "projects/constantes.h"
#include "querystores/enregistrements.h"
#include "results/positions/IndexDataset.h"
#include "results/positions/TEvoPos.h"
#include "results/positions/ponderations.h"

#include <memory>

// A report of rank tracking as it was loaded. It never changes: jobs hold it and read it on any thread, and a change of
// groups or weights makes a new one.
struct RapportPositions
{
    using Ptr = std::shared_ptr<const RapportPositions>;

    IdsRapport ids;
    bool complet = true; // false while it is being collected
    TdatasetOR dataset;  // without its positions: the evolution has them
    IndexDataset index;
    TGestionMC groupesMC; // those that hold a keyword of the report
    TGestionGroupesURL groupesURL;
    Tponderation_Positions ponderations;
    TEvoPos comparables; // without rows: which reports it can be compared with

    // Throws when the report is gone. `tous` names the list of all keywords.
    static Ptr charger(SourceRequetes &base, const IdsRapport &ids, bool complet, const QString &tous);
    Ptr avecGroupesMC(SourceRequetes &base) const;
    Ptr avecGroupesURL(SourceRequetes &base) const;
    Ptr avecPonderations(SourceRequetes &base) const;

    Tgroupe_ListeMC listeGroupesMC() const;
};
