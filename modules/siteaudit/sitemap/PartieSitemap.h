#pragma once

#include "displaykit/DernierTravail.h"
#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/TGSMSiteMap.h"

class FiltresSitemap;
class PagesCourbes;

// The pages that the sitemap would hold. The stored choice is read once; from then on the controls hold it, and each
// change of it is stored.
class PartieSitemap : public PartieSite
{
public:
    explicit PartieSitemap(EcranDe<RapportSite> &ecran);
    void remplirFiltres(bool garder) override;
    Changements dependances() const override { return Changement::GroupesURL; }

protected:
    Calcul calcul() override;

private:
    void AfficherSitemap(const std::shared_ptr<const TGSMSiteMap> &candidats, const QList<int> &selection);
    void AfficherPagesSitemap();
    void appliquer(const std::function<void()> &ensuite = {});
    void enregistrer();
    void GenererSitemap();

    FiltresSitemap *m_filtres;
    TableauResultats m_tableau;
    PagesCourbes *m_pages;
    std::shared_ptr<const TGSMSiteMap> m_candidats;
    QList<int> m_selection;
    std::optional<IdsRapport> m_audit;                        // whose choice the controls hold
    DernierTravail m_enregistrement{DernierTravail::UnParUn}; // or an older choice could be the last to arrive
    QString m_fichier;
};
