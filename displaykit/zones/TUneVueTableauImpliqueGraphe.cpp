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
    StylerLabelHTML(titre, 1);
    titre->setFont(PoliceArial(18));
    StylerBoutonCopier(copier);
}

void TUneVueTableauImpliqueGraphe::Placer()
{
    const int W = largeur(), H = hauteur();
    poserGrille(m_grille, QRect(0, 0, W, placeGrille(H, 0, true)));
    poserDetail(W, H);

    const int largeurGraphique = W - 40;
    m_titre->setGeometry(25, 12, largeurGraphique, m_titre->heightForWidth(largeurGraphique));
    const int haut = 12 + m_titre->height() + 6;
    m_graphique->setGeometry(20, haut, largeurGraphique, std::max(0, m_detail->height() - haut - 35));
    const bool visible = montre(m_graphique);
    if (m_copier) {
        m_copier->move(35, haut + m_graphique->height());
        m_copier->setVisible(visible);
    }
    if (m_message)
        adopter(m_message, m_detail);
    poserMessage(!visible, 50, haut + 4);
}
