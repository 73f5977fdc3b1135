#pragma once

#include "displaykit/zones/VueResultat.h"

// Two tables one above the other with an information panel at the foot, for popups.
class TUneVueDoubleTableDetail : public VueResultat
{
public:
    struct Controles
    {
        QWidget *haut = nullptr;
        Grille *tableau1 = nullptr;
        QWidget *bande1 = nullptr;
        QWidget *titre = nullptr;
        Grille *tableau2 = nullptr;
        QWidget *bande2 = nullptr;
        QWidget *information = nullptr;
    };
    TUneVueDoubleTableDetail(QWidget *conteneur, const Controles &c);

    void Placer() override;

private:
    QPointer<QWidget> m_haut, m_bande1, m_titre, m_bande2, m_information, m_fond;
    QPointer<Grille> m_tableau1, m_tableau2;
};
