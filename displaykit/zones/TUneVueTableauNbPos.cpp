#include "displaykit/zones/TUneVueTableauNbPos.h"

#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

TUneVueTableauNbPos::TUneVueTableauNbPos(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                         Grille *grille, QWidget *bandeBas, QWidget *entete,
                                         TZeltoBandeauMessage *bandeau)
    : VueResultat(conteneur, gestionnaire), m_grille(grille), m_entete(entete), m_bandeau(bandeau)
{
    controleBas = bandeBas;
    for (QWidget *controle : {static_cast<QWidget *>(grille), bandeBas, entete, static_cast<QWidget *>(bandeau)})
        adopter(controle, conteneur);
    bande(bandeBas);
    suivre(bandeau);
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
