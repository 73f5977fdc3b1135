#pragma once

#include "modules/siteaudit/PartieSite.h"
#include "results/site/liensInternes.h"

// Four figures about the internal links.
class PartieSyntheseLiens : public PartieSite
{
public:
    explicit PartieSyntheseLiens(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;

private:
    void AfficherSyntheseLiens(const SyntheseLiens &synthese);

    Grille *m_grille;
    TGestionnaireTableau *m_tableau;
};
