#include "displaykit/zones/VueImplique.h"

#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

VueImplique::VueImplique(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, Grille *grille,
                         QWidget *bandeCentre, QWidget *marque, QWidget *detail)
    : VueResultat(conteneur, gestionnaire), m_grille(grille), m_marque(marque), m_detail(detail),
      m_ligne(new QWidget(detail))
{
    controleBas = bandeCentre;
    for (QWidget *controle : {static_cast<QWidget *>(grille), bandeCentre, detail})
        adopter(controle, conteneur);
    adopter(marque, bandeCentre);
    bande(bandeCentre);
    StylerPanneau(marque, FondGrisClair);
    StylerPanneau(detail, FondGrisClair);
    EncadrerCotes(marque);
    EncadrerQuatreCotes(detail);
    StylerPanneau(m_ligne, FondGrisClair);
    m_ligne->resize(1, 1);
}

void VueImplique::setColonnes(int premiere, int derniere)
{
    m_premiere = premiere;
    m_derniere = derniere;
}

void VueImplique::poserDetail(int largeur, int hauteur) const
{
    const int haut = m_grille->y() + m_grille->height();
    controleBas->setGeometry(0, haut, largeur, Bande);
    m_detail->setGeometry(0, haut + Bande, largeur, std::max(0, hauteur - haut - Bande));

    std::vector<int> largeurs(m_grille->nombreColonnes());
    for (int colonne = 0; colonne < m_grille->nombreColonnes(); ++colonne)
        largeurs[colonne] = m_grille->largeurColonne(colonne);
    const Etendue etendue = PlacerSurColonnes(m_grille->x(), largeurs, m_premiere, m_derniere);
    m_marque->setGeometry(std::max(0, etendue.gauche), 0, etendue.largeur, Bande);
    m_ligne->setGeometry(m_marque->x() + 1, 0, std::max(0, m_marque->width() - 2), 1);
    m_ligne->raise();
}
