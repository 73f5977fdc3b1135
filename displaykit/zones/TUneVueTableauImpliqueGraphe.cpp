#include "displaykit/zones/TUneVueTableauImpliqueGraphe.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

TUneVueTableauImpliqueGraphe::TUneVueTableauImpliqueGraphe(TGestionnairePositionnementZone *gestionnaire,
                                                           QWidget *conteneur, Grille *grille, QWidget *bandeCentre,
                                                           QWidget *marque, QWidget *panneauGraphique,
                                                           TLabelHTML *titre, QWidget *graphique, TZeltoButton *copier)
    : VueImplique(gestionnaire, conteneur, grille, bandeCentre, marque, panneauGraphique), m_titre(titre),
      m_graphique(graphique), m_copier(copier)
{
    for (QWidget *controle : {static_cast<QWidget *>(titre), graphique, static_cast<QWidget *>(copier)})
        adopter(controle, panneauGraphique);
    stylerTitre(titre);
    StylerBoutonCopier(copier);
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
