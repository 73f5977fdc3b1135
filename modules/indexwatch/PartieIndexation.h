#pragma once

#include "modules/indexwatch/TFramePres.h"

// A part of the index screen. Its first filter is the site, which follows those of the other parts.
class PartieIndexation : public PartieDe<TGestionPresence>
{
public:
    PartieIndexation(TFramePres &ecran, const char *nom);

    void remplirFiltres(bool garder) override;

protected:
    int site() const; // its place in the report, -1 when there is none
    QString nomSite() const;

private:
    TZeltoComboBox *m_site;
};
