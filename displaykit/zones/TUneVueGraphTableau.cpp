#include "displaykit/zones/TUneVueGraphTableau.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "runtime/arrondis.h"

#include <QLabel>

void TUneVueGraphTableau::preparerEntete(QWidget *panneau, QLabel *image, QLabel *titre) const
{
    adopter(panneau, zone);
    StylerPanneau(panneau, FondBlanc);
    panneau->resize(panneau->width(), 30);
    if (image) {
        adopter(image, panneau);
        image->setGeometry(0, 5, 20, 21); // on the line of its title
    }
    if (titre) {
        adopter(titre, panneau);
        titre->setFont(PoliceArial(18));
        titre->adjustSize();
        titre->move(20, 5);
    }
    placerZone();
}

void TUneVueGraphTableau::setEnteteTableau(QWidget *panneau, QLabel *image, QLabel *titre)
{
    m_enteteTableau = panneau;
    preparerEntete(panneau, image, titre);
}

void TUneVueGraphTableau::setEnteteGraph(QWidget *panneau, QLabel *image, QLabel *titre)
{
    m_enteteGraph = panneau;
    preparerEntete(panneau, image, titre);
}

// The table takes the rows it needs, at most half of the room; the chart gets the rest.
void TUneVueGraphTableau::Placer()
{
    const int W = largeur(), H = hauteur();
    const bool tableau = montre(m_grille), graphique = montre(m_graphique);
    montrerBandes();
    const auto place = [](const QWidget *controle, int ecart) {
        return montre(controle) ? controle->height() + ecart : 0;
    };

    const int bandeau = poserBandeau(m_bandeau, 0);
    const int haut = bandeau > 0 ? bandeau + 10 : 0;
    const int bandeau2 = poserBandeau(m_bandeau2, 0);
    const int bandes = place(m_bandeTableau, 0) + place(m_bandeGraphique, 0) + (bandeau2 > 0 ? bandeau2 + 10 : 0);

    int hauteurGrille = 0;
    if (tableau) {
        const int libre = H - haut - bandes - place(m_enteteTableau, 0) - place(m_enteteGraph, 0);
        hauteurGrille = poserGrille(m_grille, QRect(0, 0, W, arrondirEntier(libre / 2.0)));
    }
    int y = haut;
    if (montre(m_enteteGraph)) {
        m_enteteGraph->setGeometry(0, y, W, m_enteteGraph->height());
        y += m_enteteGraph->height();
    }
    if (graphique) {
        const int reste = H - haut - bandes - place(m_enteteGraph, 10) - place(m_enteteTableau, 10) - hauteurGrille;
        m_graphique->setGeometry(0, y, W, std::max(0, reste));
        y += m_graphique->height();
    }
    if (montre(m_bandeGraphique)) {
        m_bandeGraphique->setGeometry(0, y, W, Bande);
        y += Bande;
    }
    if (bandeau2 > 0) {
        m_bandeau2->move(0, y);
        y += bandeau2 + 10;
    }
    if (montre(m_enteteTableau)) {
        m_enteteTableau->setGeometry(0, y, W, m_enteteTableau->height());
        y += m_enteteTableau->height() + 10;
    }
    if (tableau) {
        m_grille->move(0, y);
        y += hauteurGrille;
    }
    if (montre(m_bandeTableau))
        m_bandeTableau->setGeometry(0, y, W, Bande);
}
