#include "displaykit/zones/VueResultat.h"

#include "controls/TZeltoBandeauMessage.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"

#include <QLabel>
#include <QStyle>

VueResultat::VueResultat(QWidget *conteneur, TGestionnairePositionnementZone *gestionnaire)
    : m_gestionnaire(gestionnaire)
{
    zone = conteneur;
    StylerPanneau(conteneur, FondBlanc);
}

void VueResultat::Afficher(bool visible)
{
    zone->setVisible(visible);
}

void VueResultat::afficherControles(bool visible, std::initializer_list<TZeltoBandeauMessage *> bandeaux,
                                    std::initializer_list<QWidget *> controles)
{
    zone->setVisible(visible);
    for (TZeltoBandeauMessage *bandeau : bandeaux)
        if (bandeau && !bandeau->masquer())
            bandeau->setVisible(visible);
    for (QWidget *controle : controles)
        if (controle)
            controle->setVisible(visible);
}

void VueResultat::placerZone() const
{
    if (m_gestionnaire)
        m_gestionnaire->placer();
}

void VueResultat::setMessage(const QString &texte)
{
    if (!m_message) {
        m_message = new QLabel(zone);
        StylerLabel(m_message, 2, Qt::black);
        m_message->hide();
    }
    m_message->setText(texte);
    m_message->adjustSize();
    placerZone();
}

void VueResultat::poserMessage(bool montrer, int x, int y) const
{
    if (!m_message)
        return;
    m_message->move(x, y);
    m_message->setVisible(montrer);
    m_message->raise();
}

void VueResultat::bande(QWidget *bande)
{
    if (!bande)
        return;
    StylerPanneau(bande, FondBlanc);
    bande->resize(bande->width(), Bande);
}

void VueResultat::suivre(TZeltoBandeauMessage *bandeau) const
{
    if (!bandeau || !m_gestionnaire)
        return;
    for (auto signal : {&TZeltoBandeauMessage::onMasquer, &TZeltoBandeauMessage::onChangeHauteur})
        QObject::connect(bandeau, signal, m_gestionnaire, &TGestionnairePositionnementZone::placer);
}

int VueResultat::poserBandeau(TZeltoBandeauMessage *bandeau, int y) const
{
    if (!montre(bandeau) || bandeau->masquer())
        return 0;
    bandeau->move(0, y);
    bandeau->SetLargeur(largeur());
    return bandeau->height();
}

int VueResultat::placeGrille(int hauteurConteneur, int haut, bool moitie)
{
    const int libre = hauteurConteneur - haut;
    return (moitie ? libre / 2 : libre) - MargeBasGrille;
}

int VueResultat::poserGrille(Grille *grille, const QRect &place, int lignesMinimum) const
{
    // As high as it may become: so the table knows whether a scroll bar will take a part of its width.
    const int libre = std::max(1, place.height());
    grille->setGeometry(place.x(), place.y(), place.width(), libre);
    if (m_gestionnaire)
        m_gestionnaire->ajusterLargeurs(grille);

    MesuresGrille mesures;
    mesures.haut = place.y();
    mesures.largeur = place.width();
    mesures.largeurColonnes = grille->largeurTotale();
    mesures.lignesEntete = 1;
    for (int ligne = 0; ligne < grille->lignesFixes(); ++ligne)
        mesures.hauteurEntete += grille->hauteurLigne(ligne);
    for (int ligne = grille->debutPied(); ligne < grille->nombreLignes(); ++ligne)
        mesures.hauteurEntete += grille->ligneMasquee(ligne) ? 0 : grille->hauteurLigne(ligne);
    mesures.lignes = grille->nombreAffichees();
    mesures.hauteurLigne = grille->hauteurDefaut();
    mesures.ascenseur = grille->style()->pixelMetric(QStyle::PM_ScrollBarExtent, nullptr, grille);

    int hauteur = AjusterHauteurGrille(mesures, -1, false, false, libre).grille;
    // Rows of other heights: as they are, when all have room.
    const int total = grille->hauteurTotale();
    if (total <= libre && mesures.largeurColonnes <= place.width())
        hauteur = total;
    hauteur = std::max(hauteur, mesures.hauteurEntete + std::min(lignesMinimum, mesures.lignes) * mesures.hauteurLigne);
    grille->resize(place.width(), hauteur);
    return hauteur;
}

void VueResultat::poserSurColonnes(QWidget *panneau, const Grille *grille, int premiere, int derniere, bool deborde)
{
    if (!panneau || !grille)
        return;
    const int gauche = grille->x() + grille->largeurColonnes(0, premiere - 1);
    const int largeur = grille->largeurColonnes(premiere, derniere);
    panneau->setGeometry(gauche - deborde, panneau->y(), largeur + deborde, panneau->height());
}
