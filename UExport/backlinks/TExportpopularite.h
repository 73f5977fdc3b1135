#pragma once

#include "UExport/backlinks/LectureLiens.h"
#include "UExport/frame/TExportGenerique.h"

// The reports of backlinks. It reads a block's filter; what the block then shows stands in blocs.h.
class TExportpopularite : public TExportGenerique
{
protected:
    void lire(SourceRequetes &base, const IdsRapport &ids) override;
    Description decrire(SourceRequetes &base, const BlocDemande &demande) override;
    void ecrireCSV(SourceRequetes &base, EcrivainCSV &csv) override;

private:
    std::optional<LectureLiens> m_source;
};
