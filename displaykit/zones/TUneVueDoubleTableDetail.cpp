#include "displaykit/zones/TUneVueDoubleTableDetail.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "displaykit/zones/LegendeVerticale.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/arrondis.h"

TUneVueDoubleTableDetail::TUneVueDoubleTableDetail(QWidget *conteneur, const Controles &c)
    : VueResultat(conteneur, nullptr), m_haut(c.haut), m_bande1(c.bande1), m_titre(c.titre), m_bande2(c.bande2),
      m_information(c.information), m_fond(new QWidget(conteneur)), m_tableau1(c.tableau1), m_tableau2(c.tableau2)
{
    adopter({c.haut, c.tableau1, c.bande1, c.titre, c.tableau2, c.bande2, c.information}, conteneur);
    bande(c.bande1);
    bande(c.bande2);
    StylerPanneau(c.haut, FondGris);
    StylerPanneau(c.bande1, FondGris);
    StylerPanneau(c.titre, FondBlanc);
    StylerPanneau(c.information, FondBlanc);
    if (c.information)
        new LegendeVerticale(c.information, TexteActionsAnalyse::detailDuLien());
    StylerPanneau(m_fond, FondGris);
    m_fond->hide();
}

void TUneVueDoubleTableDetail::Placer()
{
    const int W = largeur(), H = hauteur();
    const int marge = avecMarge ? 15 : 0;
    const auto place = [](const QWidget *controle) { return montre(controle) ? controle->height() : 0; };
    const auto poser = [&](QWidget *controle, int y, int hauteur) {
        controle->setGeometry(marge, y, W - 2 * marge, std::max(0, hauteur));
        return controle->height();
    };
    const int bande2 = montre(m_bande2) ? Bande : 0;
    const int libre = H - place(m_haut) - place(m_bande1) - place(m_titre) - bande2 - place(m_information);

    int y = 0;
    if (montre(m_haut))
        y += poser(m_haut, y, 40);
    if (montre(m_tableau1)) {
        y += marge;
        y += poserGrille(m_tableau1, QRect(marge, y, W - 2 * marge, arrondirEntier(libre / 2.0)));
    }
    if (montre(m_bande1))
        y += poser(m_bande1, y, m_bande1->height());
    m_fond->setVisible(avecMarge);
    m_fond->setGeometry(0, 0, W, y);
    m_fond->lower();
    if (montre(m_titre))
        y += poser(m_titre, y, 40);
    const int information = place(m_information) > 0 ? place(m_information) + marge : 0;
    if (montre(m_tableau2))
        y += poserGrille(m_tableau2, QRect(marge, y, W - 2 * marge, H - y - bande2 - information));
    if (montre(m_information))
        poser(m_information, H - information, m_information->height());
    if (montre(m_bande2))
        poser(m_bande2, y, H - information - y);
}
