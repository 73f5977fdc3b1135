#include "displaykit/zones/TUneVueGraph.h"

#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/zones/ControlesAdoptes.h"

TUneVueGraph::TUneVueGraph(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, const Controles &c)
    : VueResultat(conteneur, gestionnaire), m_graphique(c.graphique), m_bandeau(c.bandeau)
{
    controleBas = c.bande;
    adopter({c.graphique, c.bande, c.bandeau}, conteneur);
    bande(c.bande);
    suivre(c.bandeau);
}

void TUneVueGraph::Placer()
{
    const int W = largeur(), H = hauteur();
    const int bandeau = poserBandeau(m_bandeau, 0);
    const int y = bandeau > 0 ? bandeau + 10 : 0;
    if (m_graphique)
        m_graphique->setGeometry(0, y, W, std::max(0, H - y - Bande));
    if (controleCote && controleReference)
        controleCote->move(controleReference->x() + controleReference->width() + 10, 2);
    const bool visible = montre(m_graphique);
    if (controleBas) {
        controleBas->setGeometry(0, H - Bande, W, Bande);
        controleBas->setVisible(visible);
    }
    poserMessage(!visible, 50, y + 10);
}
