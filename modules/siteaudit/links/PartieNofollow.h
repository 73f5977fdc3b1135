#pragma once

#include "modules/siteaudit/PartieSite.h"
#include "results/site/liensInternes.h"

// The pages that receive nofollow links.
class PartieNofollow : public PartieSite
{
public:
    explicit PartieNofollow(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;

private:
    void AfficherLiensNofollow(const QList<CibleNofollow> &lignes);

    Grille *m_grille;
    TGestionnaireTableau *m_tableau;
    QList<CibleNofollow> m_lignes;
};
