#pragma once

#include "displaykit/zones/VueResultat.h"

// A chart with its banner and the band under it.
class TUneVueGraph : public VueResultat
{
public:
    struct Controles
    {
        QWidget *graphique = nullptr, *bande = nullptr;
        TZeltoBandeauMessage *bandeau = nullptr;
    };
    TUneVueGraph(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c);

    void Placer() override;

    // A control that follows another one on its right.
    QPointer<QWidget> controleCote, controleReference;

private:
    QPointer<QWidget> m_graphique;
    QPointer<TZeltoBandeauMessage> m_bandeau;
};
