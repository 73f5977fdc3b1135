#pragma once

#include "displaykit/tables/Cellule.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/motsCles.h"

// The keywords of the site or of a page group. The database searches, sorts and pages them.
class MotsDuSite : public PartieSite
{
public:
    explicit MotsDuSite(EcranDe<RapportSite> &ecran);

protected:
    Calcul calcul() override;
    void surAffichage() override;

private:
    void construireTableau();
    Calcul lire(const Fenetre &fenetre);
    void AfficherMotsCles(const Extrait<MotDuSite> &mots, const Fenetre &fenetre, int groupe, TriMots tri);
    Cellule cellule(int colonne, int ligne) const;

    Grille *adv_ContenuPrincMC;
    TGestionnaireTableau *m_tableau;
    QLineEdit *ed_contenuPrincMCFiltreMC;
    PagesCourbes *m_pages;
    TriMots m_tri;

    // What is shown
    QList<MotDuSite> m_mots;
    QString m_recherche;
    int m_groupe = TousLesGroupes;
};
