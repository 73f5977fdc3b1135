#pragma once

#include "modules/siteaudit/factors/DetailBalise.h"

// The pages that lack a tag.
class BalisesManquantes : public DetailBalise
{
public:
    BalisesManquantes(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes);

protected:
    Lecture lireListe(Balise balise) override;
};
