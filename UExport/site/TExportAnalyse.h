#pragma once

#include "UExport/frame/TExportGenerique.h"
#include "results/site/TInfoDPAGroupes.h"

// The reports of a site audit. Only its last crawl is kept, so that one is exported, whatever report is named; during a
// run there is none. What the blocks show stands in blocs.h.
class TExportAnalyse : public TExportGenerique
{
protected:
    void lire(SourceRequetes &base, const IdsRapport &ids) override;
    void lireEnsemble(SourceRequetes &base, const std::function<void(SourceRequetes &)> &lecture) override;
    Description decrire(SourceRequetes &base, const BlocDemande &demande) override;
    Sujet sujet(SourceRequetes &base, const IdsRapport &) const override;
    void ecrireCSV(SourceRequetes &base, EcrivainCSV &csv) override;

private:
    std::optional<RapportSite> m_rapport;
    std::optional<TInfoDPAGroupes> m_distances;
};
