#pragma once

#include "displaykit/zones/VueImplique.h"

#include <array>

class TLabelHTML;
class TZeltoButton;

// A master table above the detail of the columns that are chosen in it.
class TUneVueTableauImpliqueTab : public VueImplique
{
public:
    struct Controles
    {
        QWidget *haut = nullptr;
        Grille *maitre = nullptr;
        QWidget *bande = nullptr;
        QWidget *detail = nullptr; // a panel for what follows, where the screen has more to put there
        TLabelHTML *titre = nullptr;
        Grille *grille = nullptr;
        TZeltoButton *copier = nullptr;
    };
    TUneVueTableauImpliqueTab(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c);

    void Placer() override;
    // A panel at the foot of the detail.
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
