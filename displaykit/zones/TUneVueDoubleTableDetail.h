#pragma once

#include "displaykit/zones/VueResultat.h"

// Two tables one above the other with an information panel at the foot, for popups.
class TUneVueDoubleTableDetail : public VueResultat
{
public:
    TUneVueDoubleTableDetail(QWidget *conteneur, QWidget *panneauHaut, Grille *tableau1, QWidget *bande1,
                             QWidget *panneauTitre, Grille *tableau2, QWidget *bande2, QWidget *information);

    void Placer() override;

private:
    QPointer<QWidget> m_haut, m_bande1, m_titre, m_bande2, m_information, m_fond;
    QPointer<Grille> m_tableau1, m_tableau2;
};
