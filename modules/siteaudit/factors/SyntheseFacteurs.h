#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "modules/siteaudit/LecturePartagee.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/facteursBloquants.h"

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
    void remplirBalises(const SyntheseBalises &comptes);
    void remplirLiens(int casses);

    const LecturePartagee<SyntheseBalises> m_comptes;
    TableauResultats adv_fbSynthese, adv_fbSyntheseLienCasses;
};
