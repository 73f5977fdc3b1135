#pragma once

#include "displaykit/zones/VueResultat.h"

// What the views share that hold a table and a chart over each other, each with its band, and one or two banners.
class VueTableauEtGraphique : public VueResultat
{
public:
    struct Controles
    {
        TZeltoBandeauMessage *bandeau = nullptr, *bandeauDuBas = nullptr; // the second stands over the lower one
        Grille *grille = nullptr;
        QWidget *bandeTableau = nullptr;
        QWidget *graphique = nullptr, *bandeGraphique = nullptr;
    };
    VueTableauEtGraphique(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c);

    void Afficher(bool visible) override;

protected:
    // Each follows its table or chart.
    void montrerBandes();

    QPointer<TZeltoBandeauMessage> m_bandeau, m_bandeau2;
    QPointer<Grille> m_grille;
    QPointer<QWidget> m_bandeTableau, m_graphique, m_bandeGraphique;
};
