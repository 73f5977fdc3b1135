#pragma once

#include "displaykit/zones/VueImplique.h"

#include <array>

class TZeltoButton;

// A master table above one or two detail tables side by side.
class TUneVueTableauImpliqueDoubleTabPage : public VueImplique
{
public:
    struct Controles
    {
        QWidget *haut = nullptr;
        Grille *maitre = nullptr;
        QWidget *detail = nullptr; // a panel for what follows, where the screen has more to put there
        std::array<Grille *, 2> grilles{};
        std::array<TZeltoButton *, 2> copier{};
    };
    TUneVueTableauImpliqueDoubleTabPage(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                        const Controles &c);

    void Placer() override;
    // Each is shown where its detail table is hidden.
    void setMessages(const QString &message1, const QString &message2);

    bool deuxGrilles = false;
    std::array<QPointer<QWidget>, 4> entetes;

private:
    QPointer<QWidget> m_haut;
    std::array<QPointer<Grille>, 2> m_details;
    std::array<QPointer<TZeltoButton>, 2> m_copier;
    std::array<QPointer<QLabel>, 2> m_messages;
};
