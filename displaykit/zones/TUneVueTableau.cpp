#include "displaykit/zones/TUneVueTableau.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "runtime/arrondis.h"

TUneVueTableau::TUneVueTableau(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c)
    : VueResultat(conteneur, gestionnaire), m_grille(c.grille), m_bandeau(c.bandeau)
{
    controleBas = c.bande;
    adopter({c.grille, c.bande, c.bandeau}, conteneur);
    bande(c.bande);
    suivre(c.bandeau);
}

void TUneVueTableau::setPanneauIntermediaire(QWidget *panneau)
{
    m_panneau = panneau;
    adopter(panneau, zone);
    StylerPanneau(panneau, FondBlanc);
    placerZone();
}

void TUneVueTableau::Placer()
{
    const int W = largeur(), H = hauteur();
    const int bandeau = poserBandeau(m_bandeau, 0);
    int y = bandeau > 0 ? bandeau + 10 : 0;
    if (montre(m_panneau)) {
        m_panneau->setGeometry(0, y, W, m_panneau->height());
        y += m_panneau->height();
    }
    QRect place(0, y, W, 0);
    if (largeurFixe > 0)
        place = QRect(arrondirEntier((W - largeurFixe) / 2.0), y, largeurFixe, 0);
    else if (avecMarge)
        place = QRect(15, y + 15, W - 30, 0);

    const bool visible = montre(m_grille);
    if (visible) {
        place.setHeight(placeGrille(H, place.y()));
        const int bas = place.y() + poserGrille(m_grille, place);
        if (controleBas)
            controleBas->setGeometry(0, bas, W, std::max(0, H - bas));
    }
    if (controleBas)
        controleBas->setVisible(visible);
    poserMessage(!visible, 50, y + 10);
}
