#include "displaykit/zones/TUneVueTableauImpliqueGraphe.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

TUneVueTableauImpliqueGraphe::TUneVueTableauImpliqueGraphe(TGestionnairePositionnementZone *gestionnaire,
                                                           QWidget *conteneur, const Controles &c)
    : VueImplique(gestionnaire, conteneur, c.grille, c.bande, nullptr), m_titre(c.titre), m_graphique(c.graphique),
      m_copier(c.copier)
{
    adopter({c.titre, c.graphique, c.copier}, m_detail);
    stylerTitre(c.titre);
    StylerBoutonCopier(c.copier);
}

void TUneVueTableauImpliqueGraphe::Placer()
{
    const int detail = poserDetail(0, 0, largeur()), haut = poserTitre(m_titre);
    const int hauteurGraphique = std::max(0, detail - haut - 35);
    if (m_graphique)
        m_graphique->setGeometry(20, haut, largeur() - 40, hauteurGraphique);
    const bool visible = montre(m_graphique);
    if (m_copier) {
        m_copier->move(35, haut + hauteurGraphique + EcartBoutonCopier);
        m_copier->setVisible(visible);
    }
    if (m_detail)
        adopter(m_message, m_detail);
    poserMessage(!visible, 50, haut + 4);
}
