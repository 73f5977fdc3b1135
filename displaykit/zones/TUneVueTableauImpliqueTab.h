#pragma once

#include "displaykit/zones/VueImplique.h"

#include <array>

class LegendeVerticale;
class TLabelHTML;
class TZeltoButton;

// A master table above the detail of the columns that are chosen in it.
class TUneVueTableauImpliqueTab : public VueImplique
{
public:
    TUneVueTableauImpliqueTab(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, QWidget *panneauHaut,
                              Grille *maitre, QWidget *bandeCentre, QWidget *marque, QWidget *detail, TLabelHTML *titre,
                              Grille *grilleDetail, TZeltoButton *copier);

    void Placer() override;
    // A panel at the foot of the detail, with the caption "DETAIL DU LIEN" at its side.
    void setPanneauBas(QWidget *panneau);

    // Header panels over groups of the master's columns; any may be missing.
    std::array<QPointer<QWidget>, 4> entetes;
    bool regroupe = false; // the master has one column less before its groups
    int largeurFixe = -1;

private:
    QPointer<QWidget> m_haut;
    QPointer<TLabelHTML> m_titre;
    QPointer<Grille> m_grilleDetail;
    QPointer<TZeltoButton> m_copier;
    QPointer<QWidget> m_bas;
};
