#pragma once

#include "displaykit/zones/VueImplique.h"

#include <array>

class TZeltoButton;

// A master table above one or two detail tables side by side.
class TUneVueTableauImpliqueDoubleTabPage : public VueImplique
{
public:
    TUneVueTableauImpliqueDoubleTabPage(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                        QWidget *panneauHaut, Grille *maitre, QWidget *bandeCentre, QWidget *marque,
                                        QWidget *detail, Grille *detail1, Grille *detail2, TZeltoButton *copier1,
                                        TZeltoButton *copier2);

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
