#include "displaykit/zones/TUneVueTableauImpliqueTab.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "displaykit/zones/LegendeVerticale.h"
#include "runtime/arrondis.h"

TUneVueTableauImpliqueTab::TUneVueTableauImpliqueTab(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur,
                                                     const Controles &c)
    : VueImplique(gestionnaire, conteneur, c.maitre, c.bande, c.detail), m_haut(c.haut), m_titre(c.titre),
      m_grilleDetail(c.grille), m_copier(c.copier)
{
    adopter(c.haut, conteneur);
    StylerPanneau(c.haut, FondBlanc);
    adopter({c.titre, c.grille, c.copier}, m_detail);
    stylerTitre(c.titre);
    StylerBoutonCopier(c.copier);
}

void TUneVueTableauImpliqueTab::setPanneauBas(QWidget *panneau)
{
    m_bas = panneau;
    adopter(panneau, m_detail);
    StylerPanneau(panneau, FondBlanc);
    new LegendeVerticale(panneau);
    placerZone();
}

void TUneVueTableauImpliqueTab::Placer()
{
    const int W = largeur();
    const int largeurMaitre = largeurFixe >= 0 ? largeurFixe : W;
    const int gauche = largeurFixe >= 0 ? arrondirEntier((W - largeurFixe) / 2.0) : 0;
    int limite = poserDetail(poserHaut(m_haut), gauche, largeurMaitre);
    if (montre(m_bas)) {
        limite -= m_bas->height() + 10;
        m_bas->setGeometry(10, limite, W - 20, m_bas->height());
    }
    const int haut = poserTitre(m_titre);
    const bool visible = montre(m_grilleDetail);
    if (visible) {
        const int bas = haut + poserGrille(m_grilleDetail, QRect(20, haut, W - 40, limite - haut - 35));
        if (m_copier)
            m_copier->move(35, bas + EcartBoutonCopier);
    }
    if (m_copier)
        m_copier->setVisible(visible);
    if (m_detail)
        adopter(m_message, m_detail);
    poserMessage(!visible, 50, haut + 4);

    const int debut = regroupe ? 1 : 2;
    poserSurColonnes(entetes[0], m_grille, debut, debut + 2, true);
    poserSurColonnes(entetes[1], m_grille, debut + 3, debut + 4, false);
    poserSurColonnes(entetes[2], m_grille, debut + 5, debut + 6, false);
    poserSurColonnes(entetes[3], m_grille, 9, 9, false);
    if (entetes[3])
        entetes[3]->setVisible(!regroupe);
}
