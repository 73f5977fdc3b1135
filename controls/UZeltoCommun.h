#pragma once

#include <QColor>
#include <QFont>
#include <QRect>

class QPainter;
class QWidget;

// What the skinned controls share.

// Horizontal placement, despite the name.
enum TZeltoVerticalAlign { zva_left, zva_center, zva_right };
// Vertical placement, despite the name.
enum TZeltoHorizontalAlign { zvh_top, zvh_center, zvh_bottom };

enum TZeltoTypeButton {
    ztb_normale,
    ztb_normaleGrand,
    ztb_rapide,
    ztb_fondu,
    ztb_fonduGrand,
    ztb_copier,
    ztb_petitCommande,
    ztb_image,
    ztb_grandContourBleu,
    ztb_ContourBleu,
    ztb_grandBleuClaire,
    ztb_rapideEcrieNoir,
    ztb_barreTitre,
    ztb_effetEnfoncerBleu,
    ztb_btVJX
};

enum TZeltoTypeBTMultiple { tbm_normale, tbm_grand };

enum TZeltoTypeTitreGraphique {
    ttg_rouge,
    ttg_bleu,
    ttg_orange,
    ttg_vert,
    ttg_vertClaire,
    ttg_viollet,
    ttg_cyan,
    ttg_gris,
    ttg_manuel
};

// The suite's font; the height is that of a character in pixels.
QFont PoliceArial(int hauteur, bool gras = false);

// The free area of the screen at that point. A docked window believes itself on the first screen.
QRect ecranSous(const QPoint &point, const QWidget *fenetre = nullptr);

// Around what has the keys, as long as they are what the user works with.
void dessinerCadreClavier(QPainter &toile, const QWidget *controle, const QRect &place, bool surFonce = false);

// A line of text as the measures of the skins count it: in small sizes Arial stands a pixel lower than its outlines.
struct LigneTexte
{
    explicit LigneTexte(const QFont &police);
    int hauteur;
    int base; // from the top of the line
};
