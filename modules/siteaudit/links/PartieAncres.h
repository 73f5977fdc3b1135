#pragma once

#include "modules/siteaudit/PartieSite.h"
#include "modules/siteaudit/lists/GrilleEntiere.h"
#include "results/site/liensInternes.h"

// The texts of the internal links, most used first.
class PartieAncres : public PartieSite
{
public:
    explicit PartieAncres(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;

private:
    void AfficherAncres(const QList<AncreDuSite> &lignes, const ListeEntiere::Ptr &liste);

    GrilleEntiere *m_grille;
    TGestionnaireTableau *m_tableau;
    QList<AncreDuSite> m_lignes;
};
