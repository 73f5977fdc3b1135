#pragma once

#include "modules/siteaudit/factors/DetailBalise.h"

// The pages that lack a tag.
class BalisesManquantes : public DetailBalise
{
public:
    BalisesManquantes(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes);

protected:
    Calcul lireListe(Balise balise) override;
    void ouvrir(Balise balise, int ligne) override;

private:
    QList<TFBUnePagesAbsentes> m_pages;
};
