#pragma once

#include "displaykit/zones/VueResultat.h"

// A table under a header panel of its own.
class TUneVueTableauNbPos : public VueResultat
{
public:
    TUneVueTableauNbPos(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, Grille *grille,
                        QWidget *bandeBas, QWidget *entete, TZeltoBandeauMessage *bandeau);

    void Placer() override;

private:
    QPointer<Grille> m_grille;
    QPointer<QWidget> m_entete;
    QPointer<TZeltoBandeauMessage> m_bandeau;
};
