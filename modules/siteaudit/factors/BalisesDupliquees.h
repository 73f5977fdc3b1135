#pragma once

#include "modules/siteaudit/factors/DetailBalise.h"

// The texts that several pages hold in a tag.
class BalisesDupliquees : public DetailBalise
{
public:
    BalisesDupliquees(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes);

protected:
    Lecture lireListe(Balise balise) override;
};
