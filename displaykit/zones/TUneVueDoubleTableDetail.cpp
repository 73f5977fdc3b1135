#include "displaykit/zones/TUneVueDoubleTableDetail.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "displaykit/zones/LegendeVerticale.h"
#include "runtime/arrondis.h"

TUneVueDoubleTableDetail::TUneVueDoubleTableDetail(QWidget *conteneur, QWidget *panneauHaut, Grille *tableau1,
                                                   QWidget *bande1, QWidget *panneauTitre, Grille *tableau2,
                                                   QWidget *bande2, QWidget *information)
    : VueResultat(conteneur, nullptr), m_haut(panneauHaut), m_bande1(bande1), m_titre(panneauTitre), m_bande2(bande2),
      m_information(information), m_fond(new QWidget(conteneur)), m_tableau1(tableau1), m_tableau2(tableau2)
{
    for (QWidget *controle : {panneauHaut, static_cast<QWidget *>(tableau1), bande1, panneauTitre,
                              static_cast<QWidget *>(tableau2), bande2, information})
        adopter(controle, conteneur);
    bande(bande1);
    bande(bande2);
    StylerPanneau(panneauHaut, FondGris);
    StylerPanneau(bande1, FondGris);
    StylerPanneau(panneauTitre, FondBlanc);
    StylerPanneau(information, FondBlanc);
    if (information)
        new LegendeVerticale(information);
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
