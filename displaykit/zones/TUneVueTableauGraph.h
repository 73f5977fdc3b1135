#pragma once

#include "displaykit/zones/VueTableauEtGraphique.h"

// A table above a chart.
class TUneVueTableauGraph : public VueTableauEtGraphique
{
public:
    TUneVueTableauGraph(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                        TZeltoBandeauMessage *bandeau, Grille *grille, QWidget *bandeTableau,
                        TZeltoBandeauMessage *bandeau2, QWidget *graphique, QWidget *bandeGraphique);

    void Placer() override;

    // Panels of the screen's own: under the banner, and under the table's band.
    QPointer<QWidget> panneauHaut, panneauMilieu;
};
