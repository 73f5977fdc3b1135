#include "displaykit/zones/TUneVueTableauGraphRep.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "runtime/arrondis.h"

TUneVueTableauGraphRep::TUneVueTableauGraphRep(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                               const Controles &c)
    : VueResultat(conteneur, gestionnaire), m_bandeau(c.bandeau), m_entete(c.entete), m_bandeTableau(c.bandeTableau),
      m_graphique(c.graphique), m_bandeGraphique(c.bandeGraphique), m_grille(c.grille)
{
    adopter({c.bandeau, c.entete, c.grille, c.bandeTableau, c.graphique, c.bandeGraphique}, conteneur);
    StylerPanneau(c.entete, FondBlanc);
    if (c.entete)
        c.entete->resize(c.entete->width(), 24);
    bande(c.bandeTableau);
    bande(c.bandeGraphique);
    suivre(c.bandeau);
}

void TUneVueTableauGraphRep::Placer()
{
    const int W = largeur(), H = hauteur();
    const int bandeau = poserBandeau(m_bandeau, 0);
    int y = bandeau > 0 ? bandeau + 10 : 0;
    if (montre(m_entete)) {
        m_entete->setGeometry(
            0, y, W, m_entete->hasHeightForWidth() ? std::min(m_entete->heightForWidth(W), H / 3) : m_entete->height());
        y += m_entete->height();
    }
    const bool tableau = montre(m_grille), graphique = montre(m_graphique);
    const int largeurGraphique = !graphique ? 0 : tableau ? arrondirEntier(W / 2.0) : W;
    const int largeurTableau = W - largeurGraphique;
    if (graphique)
        m_graphique->setGeometry(largeurTableau, y, largeurGraphique, std::max(0, H - Bande - y));
    if (m_bandeGraphique) {
        m_bandeGraphique->setVisible(graphique);
        m_bandeGraphique->setGeometry(largeurTableau, H - Bande, largeurGraphique, Bande);
    }
    if (m_bandeTableau)
        m_bandeTableau->setVisible(tableau);
    if (tableau) {
        const int bas = y + poserGrille(m_grille, QRect(0, y, largeurTableau, placeGrille(H, y)));
        if (m_bandeTableau)
            m_bandeTableau->setGeometry(0, bas, largeurTableau, std::max(0, H - bas));
    }
}
