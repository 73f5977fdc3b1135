#pragma once

#include "modules/siteaudit/factors/DetailBalise.h"

// The texts that several pages hold in a tag.
class BalisesDupliquees : public DetailBalise
{
public:
    BalisesDupliquees(EcranDe<RapportSite> &ecran, const LecturePartagee<SyntheseBalises> &comptes);

protected:
    Calcul lireListe(Balise balise) override;
    void ouvrir(Balise balise, int ligne) override;

private:
    QList<TexteRepete> m_textes;
};
