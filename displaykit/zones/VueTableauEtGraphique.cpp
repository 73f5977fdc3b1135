#include "displaykit/zones/VueTableauEtGraphique.h"

#include "controls/TZeltoBandeauMessage.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

VueTableauEtGraphique::VueTableauEtGraphique(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                             TZeltoBandeauMessage *bandeau, TZeltoBandeauMessage *bandeau2,
                                             Grille *grille, QWidget *bandeTableau, QWidget *graphique,
                                             QWidget *bandeGraphique)
    : VueResultat(conteneur, gestionnaire), m_bandeau(bandeau), m_bandeau2(bandeau2), m_grille(grille),
      m_bandeTableau(bandeTableau), m_graphique(graphique), m_bandeGraphique(bandeGraphique)
{
    for (QWidget *controle : {static_cast<QWidget *>(bandeau), static_cast<QWidget *>(bandeau2),
                              static_cast<QWidget *>(grille), bandeTableau, graphique, bandeGraphique})
        adopter(controle, conteneur);
    bande(bandeTableau);
    bande(bandeGraphique);
    suivre(bandeau);
    suivre(bandeau2);
}

void VueTableauEtGraphique::Afficher(bool visible)
{
    afficherControles(visible, {m_bandeau, m_bandeau2}, {m_grille, m_bandeTableau, m_graphique, m_bandeGraphique});
}

void VueTableauEtGraphique::montrerBandes()
{
    if (m_bandeTableau)
        m_bandeTableau->setVisible(montre(m_grille));
    if (m_bandeGraphique)
        m_bandeGraphique->setVisible(montre(m_graphique));
}
