#pragma once

#include "UExport/frame/TExportGenerique.h"
#include "results/index/TGestionPresence.h"

// The reports of the index watch. Blocks show the first site; the CSV file has the pages of all.
class TExportPresence : public TExportGenerique
{
protected:
    void lire(SourceRequetes &base, const IdsRapport &ids) override;
    Description decrire(SourceRequetes &base, const BlocDemande &demande) override;
    void ecrireCSV(SourceRequetes &base, EcrivainCSV &csv) override;

private:
    std::optional<TGestionPresence> m_presence;
};
