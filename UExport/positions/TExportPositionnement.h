#pragma once

#include "UExport/frame/TExportGenerique.h"
#include "UExport/positions/SourcePositions.h"

// The reports of rank tracking. It reads a block's filters; what the block then shows stands in blocs.h.
class TExportPositionnement : public TExportGenerique
{
protected:
    void lire(SourceRequetes &base, const IdsRapport &ids) override;
    Description decrire(SourceRequetes &base, const BlocDemande &demande) override;
    void ecrireCSV(SourceRequetes &base, EcrivainCSV &csv) override;

private:
    std::optional<SourcePositions> m_source;
};
