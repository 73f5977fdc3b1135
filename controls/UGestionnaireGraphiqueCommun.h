#pragma once

#include "controls/TextesAffichage.h"

#include <QColor>
#include <QRect>
#include <QString>

#include <span>

class QLabel;
class QPainter;
class QWidget;
class TLabelHTML;
class TZeltoButton;

// The look and the measures that all result screens share.

inline const QColor CouleurBlanc{0xff, 0xff, 0xff}, CouleurGrisClair{0xed, 0xef, 0xf2}, CouleurGris{0xdb, 0xde, 0xe4},
    CouleurCadre{0xcc, 0xcc, 0xcc};
inline constexpr int MargeBasGrille = 32;
inline constexpr int GaucheBoutonCopier = 15;

// A colour written as a number with blue in the high byte, as settings and older texts hold it: 13827327 is #fffcd2.
inline QColor CouleurDepuisNombre(quint32 valeur)
{
    return QColor(valeur & 0xff, valeur >> 8 & 0xff, valeur >> 16 & 0xff);
}

// The colours of a module's bars by its code ("PERF"...); red for an error, blue for what isn't known.
struct CouleursModule
{
    QColor fond;
    QColor texte;  // on the bar
    QColor dehors; // beside the bar
};
CouleursModule CouleursDuModule(const QString &code);

enum FondPanneau { FondBlanc, FondGrisClair, FondGris };
void StylerPanneau(QWidget *panneau, FondPanneau fond);
// Kinds: 0 and 1 a text that sizes itself on white or light grey, 2 and 3 a line at the foot of a panel.
void StylerLabelHTML(TLabelHTML *label, int genre);
// Kinds: 1 a link, 2 bold.
void StylerLabel(QLabel *label, int genre, const QColor &couleur);
constexpr int EcartBoutonCopier = 3; // between a table or chart and the button under it
void StylerBoutonCopier(TZeltoButton *bouton);
// Kinds: 0 first, 1 previous, 2 next, 3 last page.
void StylerBoutonNavigation(TZeltoButton *bouton, int genre, const QColor &fond);

void DessinerBarreProgression(QPainter &toile, const QRect &rect, double pourcent, bool avecSigne, bool avecTexte,
                              const QString &codeModule);

// What decides the height of a result grid.
struct MesuresGrille
{
    int hauteurZone = 0; // of the panel that holds the grid
    int haut = 0;        // the grid's top in it
    int largeur = 0;
    int largeurColonnes = 0; // of all columns together
    int lignesEntete = 0, hauteurEntete = 0;
    int lignes = 0, hauteurLigne = 22;
    int ascenseur = 17; // the thickness of a scroll bar
};
struct HauteursGrille
{
    int grille;
    int hautBas, hauteurBas; // of the control under the grid
};
// Room for whole rows only. `remplir` keeps rows that hold nothing, `moitie` takes the upper half of the zone; a
// `hauteur` above 0 is taken instead of the room that the zone leaves.
HauteursGrille AjusterHauteurGrille(const MesuresGrille &m, int marge = -1, bool remplir = false, bool moitie = false,
                                    int hauteur = 0);

// Left edge and width of a control that stands over the columns first to last, as they are shown.
struct Etendue
{
    int gauche, largeur;
};
Etendue PlacerSurColonnes(int gaucheGrille, std::span<const int> largeurs, int premiere, int derniere);

// Thin grey lines along the edges of a container; they follow its size.
void EncadrerQuatreCotes(QWidget *conteneur);
void EncadrerCotes(QWidget *conteneur);
