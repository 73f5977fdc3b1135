#include "displaykit/zones/TUneVueTableauImpliqueDoubleTabPage.h"

#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "runtime/arrondis.h"

#include <QLabel>

TUneVueTableauImpliqueDoubleTabPage::TUneVueTableauImpliqueDoubleTabPage(TGestionnairePositionnementZone *gestionnaire,
                                                                         QWidget *conteneur, const Controles &c)
    : VueImplique(gestionnaire, conteneur, c.maitre, nullptr, c.detail), m_haut(c.haut)
{
    adopter(c.haut, conteneur);
    StylerPanneau(c.haut, FondBlanc);
    for (int i = 0; i < 2; ++i) {
        m_details[i] = c.grilles[i];
        m_copier[i] = c.copier[i];
        adopter({c.grilles[i], c.copier[i]}, m_detail);
        StylerBoutonCopier(c.copier[i]);
    }
}

void TUneVueTableauImpliqueDoubleTabPage::setMessages(const QString &message1, const QString &message2)
{
    for (int i = 0; i < 2; ++i) {
        if (!m_messages[i]) {
            m_messages[i] = new QLabel(m_detail);
            StylerLabel(m_messages[i], 2, Qt::black);
            m_messages[i]->hide();
        }
        m_messages[i]->setText(i ? message2 : message1);
        m_messages[i]->adjustSize();
    }
    placerZone();
}

void TUneVueTableauImpliqueDoubleTabPage::Placer()
{
    const int W = largeur(), haut = 60;
    const int detail = poserDetail(poserHaut(m_haut), 0, W);

    const int moitie = arrondirEntier((W - 60) / 2.0);
    const int gauches[] = {20, moitie + 40};
    const int largeurs[] = {deuxGrilles ? moitie : W - 40, W - moitie - 60};
    for (int i = 0; i < 2; ++i) {
        const bool visible = montre(m_details[i]);
        if (visible && (i == 0 || deuxGrilles)) {
            const int place = detail - haut - 35;
            const int bas = haut + poserGrille(m_details[i], QRect(gauches[i], haut, largeurs[i], place));
            if (m_copier[i])
                m_copier[i]->move(gauches[i] + 15, bas + EcartBoutonCopier);
        }
        if (m_copier[i] && visible)
            m_copier[i]->show();
        if (m_messages[i]) {
            m_messages[i]->move(gauches[i] + 10, 70);
            m_messages[i]->setVisible(!visible && (i == 0 || deuxGrilles));
        }
    }
    poserSurColonnes(entetes[0], m_grille, 2, 4, true);
    poserSurColonnes(entetes[1], m_grille, 5, 6, false);
    poserSurColonnes(entetes[2], m_grille, 7, 8, false);
    poserSurColonnes(entetes[3], m_grille, 9, 9, false);
}
