#pragma once

#include "controls/TUneVue.h"

#include <QPointer>
#include <QString>

class Grille;
class QLabel;
class TGestionnairePositionnementZone;
class TZeltoBandeauMessage;

// What the views of the result zones share. Controls are placed in the view's container, whose size is settled before;
// a control that is missing is skipped.
class VueResultat : public TUneVue
{
public:
    // The manager may be missing, in popups.
    VueResultat(QWidget *conteneur, TGestionnairePositionnementZone *gestionnaire);

    void Afficher(bool visible) override;
    // Shown where the view's table or chart is hidden.
    void setMessage(const QString &texte);

    static constexpr int Bande = 32; // height of the bands under tables and charts

protected:
    int largeur() const { return zone->width(); }
    int hauteur() const { return zone->height(); }

    // With the view itself; a banner that is to stay hidden (`Setmasquer`) does.
    void afficherControles(bool visible, std::initializer_list<TZeltoBandeauMessage *> bandeaux,
                           std::initializer_list<QWidget *> controles);
    // Places a banner at the full width; gives its height, 0 when it isn't shown.
    int poserBandeau(TZeltoBandeauMessage *bandeau, int y) const;
    // Settles the column widths, then a height of whole rows within the room; gives the height.
    int poserGrille(Grille *grille, const QRect &place, int lignesMinimum = 0) const;
    // From the grid's top to the foot of its container, less the band.
    static int placeGrille(int hauteurConteneur, int haut, bool moitie = false);
    void poserMessage(bool montrer, int x, int y) const;
    static void bande(QWidget *bande);
    void suivre(TZeltoBandeauMessage *bandeau) const;
    void placerZone() const;
    // Header panels that stand over groups of the grid's columns, from their first to their last.
    static void poserSurColonnes(QWidget *panneau, const Grille *grille, int premiere, int derniere, bool deborde);

    TGestionnairePositionnementZone *m_gestionnaire;
    QPointer<QLabel> m_message;
};
