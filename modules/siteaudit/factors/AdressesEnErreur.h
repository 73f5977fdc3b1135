#pragma once

#include "modules/siteaudit/PartieSite.h"
#include "modules/siteaudit/lists/GrilleEntiere.h"
#include "results/site/facteursBloquants.h"

// The targets of broken links, inside the site or outside.
class AdressesEnErreur : public PartieSite
{
public:
    explicit AdressesEnErreur(EcranDe<RapportSite> &ecran);

    // For the next time that it is shown.
    void choisirInternes();

protected:
    Calcul calcul() override;
    void remplirSansTravail() override;

private:
    void AfficherLiensCasses(const QList<AdresseEnErreur> &adresses, const ListeEntiere::Ptr &liste, bool externes);

    GrilleEntiere *adv_fbLienCasses;
    TGestionnaireTableau *m_tableau;
    GroupeRadio *rb_fbLienCassesType;
    QList<AdresseEnErreur> m_adresses;
    bool m_externes = false;
};
