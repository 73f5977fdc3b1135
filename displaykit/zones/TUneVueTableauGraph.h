#pragma once

#include "displaykit/zones/VueResultat.h"

// A table above a chart.
class TUneVueTableauGraph : public VueResultat
{
public:
    TUneVueTableauGraph(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                        TZeltoBandeauMessage *bandeau, Grille *grille, QWidget *bandeTableau,
                        TZeltoBandeauMessage *bandeau2, QWidget *graphique, QWidget *bandeGraphique);

    void Placer() override;
    void Afficher(bool visible) override;

    // Panels of the screen's own: under the banner, and under the table's band.
    QPointer<QWidget> panneauHaut, panneauMilieu;

private:
    QPointer<TZeltoBandeauMessage> m_bandeau, m_bandeau2;
    QPointer<Grille> m_grille;
    QPointer<QWidget> m_bandeTableau, m_graphique, m_bandeGraphique;
};
