#pragma once

#include "displaykit/zones/VueResultat.h"

// A table with its banner and the band under it.
class TUneVueTableau : public VueResultat
{
public:
    struct Controles
    {
        Grille *grille = nullptr;
        QWidget *bande = nullptr;
        TZeltoBandeauMessage *bandeau = nullptr;
    };
    TUneVueTableau(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c);

    void Placer() override;
    // A panel between the banner and the table.
    void setPanneauIntermediaire(QWidget *panneau);

    int largeurFixe = -1; // -1: the container's width

private:
    QPointer<Grille> m_grille;
    QPointer<TZeltoBandeauMessage> m_bandeau;
    QPointer<QWidget> m_panneau;
};
