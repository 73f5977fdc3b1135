#pragma once

#include "displaykit/zones/VueImplique.h"

class TLabelHTML;
class TZeltoButton;

// A table above the chart of the columns that are chosen in it.
class TUneVueTableauImpliqueGraphe : public VueImplique
{
public:
    TUneVueTableauImpliqueGraphe(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, Grille *grille,
                                 QWidget *bandeCentre, QWidget *marque, QWidget *panneauGraphique, TLabelHTML *titre,
                                 QWidget *graphique, TZeltoButton *copier);

    void Placer() override;

private:
    QPointer<TLabelHTML> m_titre;
    QPointer<QWidget> m_graphique;
    QPointer<TZeltoButton> m_copier;
};
