#include "displaykit/zones/TUneVueTableauNbPos.h"

#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

TUneVueTableauNbPos::TUneVueTableauNbPos(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                         const Controles &c)
    : VueResultat(conteneur, gestionnaire), m_grille(c.grille), m_entete(c.entete), m_bandeau(c.bandeau)
{
    controleBas = c.bande;
    adopter({c.grille, c.bande, c.entete, c.bandeau}, conteneur);
    bande(c.bande);
    suivre(c.bandeau);
}

void TUneVueTableauNbPos::Placer()
{
    const int W = largeur(), H = hauteur();
    const int bandeau = poserBandeau(m_bandeau, 0);
    int y = bandeau > 0 ? bandeau + 10 : 0;
    m_entete->move(m_entete->x(), y);
    m_entete->raise();
    y += m_entete->height() - 1; // the table begins under the header's last line
    const bool visible = montre(m_grille);
    if (visible) {
        const int bas = y + poserGrille(m_grille, QRect(0, y, W, placeGrille(H, y)));
        if (controleBas)
            controleBas->setGeometry(0, bas, W, std::max(0, H - bas));
    }
    if (controleBas)
        controleBas->setVisible(visible);
    poserMessage(!visible, 50, y + 10);
}
