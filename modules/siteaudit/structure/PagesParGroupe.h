#pragma once

#include "modules/siteaudit/LecturePartagee.h"
#include "modules/siteaudit/PartieSite.h"
#include "results/site/TInfoDPAGroupes.h"

class TGraphiqueEcran;

// A bar for each page group that holds pages.
class PagesParGroupe : public PartieSite
{
public:
    PagesParGroupe(EcranDe<RapportSite> &ecran, const LecturePartagee<TInfoDPAGroupes> &lecture);

    Changements dependances() const override { return Changement::GroupesURL; }

protected:
    Calcul calcul() override;

private:
    const LecturePartagee<TInfoDPAGroupes> m_lecture;
    TGraphiqueEcran *char_GPages;
    QList<int> m_barres; // the group of each
};
