#pragma once

#include "modules/siteaudit/LecturePartagee.h"
#include "modules/siteaudit/PartieSite.h"
#include "modules/siteaudit/lists/GrilleEntiere.h"
#include "results/site/facteursBloquants.h"

class GrilleBalises;

// One fault of the three tags: its counts, and under them the list behind the count that is chosen.
class DetailBalise : public PartieSite
{
public:
    // For the next time that it is shown.
    void choisirBalise(Balise balise);

protected:
    // `titre` heads the list, and names the tag in [*BALISE*].
    DetailBalise(EcranDe<RapportSite> &ecran, const char *nom, const LecturePartagee<SyntheseBalises> &comptes,
                 EtatBalise defaut, const QString &titre);

    // The job that reads the list and shows it with `remplirListe`.
    virtual Calcul lireListe(Balise balise) = 0;
    // `ligne` counts from 0.
    virtual void ouvrir(Balise balise, int ligne) = 0;
    void remplirListe(const ListeEntiere::Ptr &liste);

private:
    Calcul calcul() final;

    const LecturePartagee<SyntheseBalises> m_comptes;
    const QString m_modeleTitre;
    GrilleBalises *m_resume;
    TLabelHTML *m_titre;
    GrilleEntiere *m_liste;
    TGestionnaireTableau *m_tableau;
    Balise m_choisie = Balise::Title, m_montree = Balise::Title;
};
