#pragma once

#include "displaykit/zones/VueResultat.h"

// A table with a chart on its right.
class TUneVueTableauGraphRep : public VueResultat
{
public:
    struct Controles
    {
        TZeltoBandeauMessage *bandeau = nullptr;
        QWidget *entete = nullptr;
        Grille *grille = nullptr;
        QWidget *bandeTableau = nullptr;
        QWidget *graphique = nullptr, *bandeGraphique = nullptr;
    };
    TUneVueTableauGraphRep(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c);

    void Placer() override;

private:
    QPointer<TZeltoBandeauMessage> m_bandeau;
    QPointer<QWidget> m_entete, m_bandeTableau, m_graphique, m_bandeGraphique;
    QPointer<Grille> m_grille;
};
