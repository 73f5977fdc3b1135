#pragma once

#include "displaykit/zones/VueResultat.h"

// What the views share that hold a table and a chart over each other, each with its band, and one or two banners.
class VueTableauEtGraphique : public VueResultat
{
public:
    void Afficher(bool visible) override;

protected:
    VueTableauEtGraphique(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                          TZeltoBandeauMessage *bandeau, TZeltoBandeauMessage *bandeau2, Grille *grille,
                          QWidget *bandeTableau, QWidget *graphique, QWidget *bandeGraphique);
    // Each follows its table or chart.
    void montrerBandes();

    QPointer<TZeltoBandeauMessage> m_bandeau, m_bandeau2;
    QPointer<Grille> m_grille;
    QPointer<QWidget> m_bandeTableau, m_graphique, m_bandeGraphique;
};
