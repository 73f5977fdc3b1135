#include "displaykit/zones/VueImplique.h"

#include "controls/TLabelHTML.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"

#include <QScrollBar>

VueImplique::VueImplique(TGestionnairePositionnementZone *gestionnaire, QWidget *conteneur, Grille *grille,
                         QWidget *bandeCentre, QWidget *detail)
    : VueResultat(conteneur, gestionnaire), m_grille(grille), m_marque(new QWidget),
      m_detail(detail ? detail : new QWidget), m_ligne(new QWidget(m_detail))
{
    controleBas = bandeCentre ? bandeCentre : new QWidget;
    adopter({grille, controleBas, m_detail}, conteneur);
    adopter(m_marque, controleBas);
    bande(controleBas); // the screen may give it another height afterwards
    for (QWidget *panneau : {m_marque.get(), m_detail.get(), m_ligne.get()})
        StylerPanneau(panneau, FondGrisClair);
    EncadrerCotes(m_marque);
    EncadrerQuatreCotes(m_detail);
    m_ligne->resize(1, 1);
}

void VueImplique::setColonnes(int premiere, int derniere)
{
    m_premiere = premiere;
    m_derniere = derniere;
}

int VueImplique::poserDetail(int y, int gauche, int largeurGrille) const
{
    if (m_grille)
        y += poserGrille(m_grille, QRect(gauche, y, largeurGrille, placeGrille(hauteur(), y, true)));
    if (controleBas) {
        controleBas->setGeometry(0, y, largeur(), controleBas->height());
        y += controleBas->height();
    }
    const int reste = std::max(0, hauteur() - y);
    if (m_detail)
        m_detail->setGeometry(0, y, largeur(), reste);
    poserMarque();
    return reste;
}

void VueImplique::poserMarque() const
{
    if (!m_grille || !m_marque || !controleBas)
        return;
    std::vector<int> largeurs(m_grille->nombreColonnes());
    for (int colonne = 0; colonne < m_grille->nombreColonnes(); ++colonne)
        largeurs[colonne] = m_grille->largeurColonne(colonne);
    const int gauche = m_grille->x() - m_grille->horizontalScrollBar()->value();
    const Etendue etendue = PlacerSurColonnes(gauche, largeurs, m_premiere, m_derniere);
    m_marque->setGeometry(std::max(0, etendue.gauche), 0, etendue.largeur, controleBas->height());
    if (m_ligne) {
        m_ligne->setGeometry(m_marque->x() + 1, 0, std::max(0, m_marque->width() - 2), 1);
        m_ligne->raise();
    }
}

int VueImplique::poserHaut(QWidget *panneau) const
{
    if (!panneau)
        return 0;
    panneau->setGeometry(0, 0, largeur(), panneau->height());
    return panneau->height();
}

void VueImplique::stylerTitre(TLabelHTML *titre)
{
    StylerLabelHTML(titre, 1);
    if (titre)
        titre->setFont(PoliceArial(18));
}

int VueImplique::poserTitre(TLabelHTML *titre) const
{
    if (titre)
        titre->setGeometry(25, 12, largeur() - 40, titre->heightForWidth(largeur() - 40));
    return 12 + (titre ? titre->height() + 6 : 0);
}
