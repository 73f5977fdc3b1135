/*
 * Takes a table, a chart, their bands and the banners into one container, then shows and hides
 * them together. The controls are held through QPointer, so one that is destroyed elsewhere reads
 * as null here instead of dangling.
 */
#include "displaykit/zones/VueTableauEtGraphique.h"

#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

VueTableauEtGraphique::VueTableauEtGraphique(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                             const Controles &c)
    : VueResultat(conteneur, gestionnaire), m_bandeau(c.bandeau), m_bandeau2(c.bandeauDuBas), m_grille(c.grille),
      m_bandeTableau(c.bandeTableau), m_graphique(c.graphique), m_bandeGraphique(c.bandeGraphique)
{
    adopter({c.bandeau, c.bandeauDuBas, c.grille, c.bandeTableau, c.graphique, c.bandeGraphique}, conteneur);
    bande(c.bandeTableau);
    bande(c.bandeGraphique);
    suivre(c.bandeau);
    suivre(c.bandeauDuBas);
}

void VueTableauEtGraphique::Afficher(bool visible)
{
    afficherControles(visible, {m_bandeau, m_bandeau2}, {m_grille, m_bandeTableau, m_graphique, m_bandeGraphique});
}

void VueTableauEtGraphique::montrerBandes()
{
    // Each band copies the state of its own control, so this has to run after whatever shows or
    // hides the table or the chart.
    if (m_bandeTableau)
        m_bandeTableau->setVisible(montre(m_grille));
    if (m_bandeGraphique)
        m_bandeGraphique->setVisible(montre(m_graphique));
}
