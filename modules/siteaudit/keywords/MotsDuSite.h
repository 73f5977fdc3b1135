#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/motsCles.h"

class TUneVueTableau;

// The keywords of the site or of a page group. The database searches, sorts and pages them.
class MotsDuSite : public PartieSite
{
public:
    explicit MotsDuSite(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;
    void surAffichage() override;

private:
    Calcul lire(const Fenetre &fenetre);
    void AfficherMotsCles(const Extrait<MotDuSite> &extrait, const Fenetre &fenetre, int groupe, TriMots tri);
    void trier(TriMots::Cle cle);

    TableauResultats adv_ContenuPrincMC;
    QLineEdit *ed_contenuPrincMCFiltreMC;
    TUneVueTableau *m_vue;
    PagesCourbes *m_pages;
    TriMots m_tri;
    QString m_recherche; // of what is shown
};
