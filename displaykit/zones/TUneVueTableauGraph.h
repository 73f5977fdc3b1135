#pragma once

#include "displaykit/zones/VueTableauEtGraphique.h"

// A table above a chart.
class TUneVueTableauGraph : public VueTableauEtGraphique
{
public:
    using VueTableauEtGraphique::VueTableauEtGraphique;

    void Placer() override;

    QPointer<QWidget> panneauMilieu; // the screen's own, under the table's band
};
