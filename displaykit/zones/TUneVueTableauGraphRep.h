#pragma once

#include "displaykit/zones/VueResultat.h"

// A table with a chart on its right.
class TUneVueTableauGraphRep : public VueResultat
{
public:
    TUneVueTableauGraphRep(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                           TZeltoBandeauMessage *bandeau, QWidget *entete, Grille *grille, QWidget *bandeTableau,
                           QWidget *graphique, QWidget *bandeGraphique);

    void Placer() override;

private:
    QPointer<TZeltoBandeauMessage> m_bandeau;
    QPointer<QWidget> m_entete, m_bandeTableau, m_graphique, m_bandeGraphique;
    QPointer<Grille> m_grille;
};
