#pragma once

#include "modules/siteaudit/PartieSite.h"
#include "modules/siteaudit/lists/GrilleEntiere.h"
#include "results/site/liensInternes.h"

// The pages that receive nofollow links.
class PartieNofollow : public PartieSite
{
public:
    explicit PartieNofollow(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;

private:
    void AfficherLiensNofollow(const QList<CibleNofollow> &lignes, const ListeEntiere::Ptr &liste);

    GrilleEntiere *m_grille;
    TGestionnaireTableau *m_tableau;
    QList<CibleNofollow> m_lignes;
};
