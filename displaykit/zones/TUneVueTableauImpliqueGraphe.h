#pragma once

#include "displaykit/zones/VueImplique.h"

class TLabelHTML;
class TZeltoButton;

// A table above the chart of the columns that are chosen in it.
class TUneVueTableauImpliqueGraphe : public VueImplique
{
public:
    struct Controles
    {
        Grille *grille = nullptr;
        QWidget *bande = nullptr;
        TLabelHTML *titre = nullptr;
        QWidget *graphique = nullptr;
        TZeltoButton *copier = nullptr;
    };
    TUneVueTableauImpliqueGraphe(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c);

    void Placer() override;

private:
    QPointer<TLabelHTML> m_titre;
    QPointer<QWidget> m_graphique;
    QPointer<TZeltoButton> m_copier;
};
