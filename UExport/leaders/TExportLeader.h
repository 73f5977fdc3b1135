#pragma once

#include "UExport/frame/TExportGenerique.h"
#include "results/leaders/TgestionEvoLeaders.h"

// The reports of the competitor watch: all engines and keywords, compared with the finished report before.
class TExportLeader : public TExportGenerique
{
protected:
    void lire(SourceRequetes &base, const IdsRapport &ids) override;
    Description decrire(SourceRequetes &base, const BlocDemande &demande) override;
    void ecrireCSV(SourceRequetes &base, EcrivainCSV &csv) override;

private:
    Description tableauLeaders(SourceRequetes &base, int n, bool pdf) const;
    Description graphLeaders(int n) const;
    Description pagesLeaders(SourceRequetes &base) const;

    std::optional<RapportLeaders> m_rapport;
    TgestionEvoLeaders m_evolution;
};
