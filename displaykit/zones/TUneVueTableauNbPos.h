#pragma once

#include "displaykit/zones/VueResultat.h"

// A table under a header panel of its own.
class TUneVueTableauNbPos : public VueResultat
{
public:
    struct Controles
    {
        QWidget *entete = nullptr;
        Grille *grille = nullptr;
        QWidget *bande = nullptr;
        TZeltoBandeauMessage *bandeau = nullptr;
    };
    TUneVueTableauNbPos(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c);

    void Placer() override;

private:
    QPointer<Grille> m_grille;
    QPointer<QWidget> m_entete;
    QPointer<TZeltoBandeauMessage> m_bandeau;
};
