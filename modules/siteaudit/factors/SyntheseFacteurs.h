#pragma once

#include "modules/siteaudit/LecturePartagee.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/facteursBloquants.h"

class GrilleBalises;

// All counts of blocking factors. Each leads to its list, also when it is 0.
class SyntheseFacteurs : public PartieSite
{
    Q_OBJECT
public:
    SyntheseFacteurs(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes);

signals:
    void baliseChoisie(EtatBalise defaut, Balise balise);
    void liensChoisis();

protected:
    Calcul calcul() override;

private:
    void construireBalises();
    void construireLiens();

    const LecturePartagee<SyntheseBalises> m_comptes;
    GrilleBalises *adv_fbSynthese;
    Grille *adv_fbSyntheseLienCasses;
    TGestionnaireTableau *m_tableauLiens;
};
