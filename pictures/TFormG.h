#pragma once

#include "pictures/TIndexImages.h"
#include "pictures/densite.h"

#include <QColor>
#include <QImage>
#include <QRect>
#include <QString>

class QPainter;

// Sets of pictures taken by position, as lists with icons do.
enum TCollectionImages { PngIcones, PngCombo, PngListeLangue, PngListeNatio, PngCollection, ImageList };

// The store of the suite's pictures. It never changes, needs no display and serves every thread; a picture is decoded
// when it is first asked for, once. What isn't there is an empty picture: it draws nothing and measures 0.
// Pictures come as dense as the screen (densite.h).
class TFormG
{
public:
    QImage getImage(int numero) const;
    QImage getImageCollection(TCollectionImages collection, int position) const;
    int getNombreImages(TCollectionImages collection) const;
    QImage getDrapeauLangue(int code) const;
    QImage getDrapeauNatio(int code) const;
    // A piece of a skin ("NAG", "CHECKC"), a picture that HTML texts name ("aide.bmp", "idx:7") or a name of the
    // enumeration.
    QImage getImageNommee(const QString &nom) const;

    int getHauteurImage(int numero) const { return tailleImage(getImage(numero)).height(); }
    int getLargeurImage(int numero) const { return tailleImage(getImage(numero)).width(); }

    // In three pieces and in frames the middle is stretched; a piece given as 0 is left out.
    void dessinerImage(int numero, QPainter &p, int x, int y) const;
    void dessinerImageDansRect(int numero, QPainter &p, const QRect &rect) const;
    void dessinerImageCentree(int numero, QPainter &p, const QRect &rect) const;
    void dessinerGraphiqueCentre(const QImage &image, QPainter &p, const QRect &rect) const;
    void dessinerImage3H(int gauche, int milieu, int droite, QPainter &p, const QRect &rect) const;
    void dessinerImage3V(int haut, int milieu, int bas, QPainter &p, const QRect &rect) const;
    void dessinerCadre(int hautGauche, int haut, int hautDroite, int gauche, int centre, int droite, int basGauche,
                       int bas, int basDroite, QPainter &p, const QRect &rect) const;

    // The progress bar of a module, kinds 1 to 6: CONC, IND, PERF, POP, small POP, SITE. Empty for any other kind.
    QImage remplirImage(int largeur, int pourcentage, int genre, const QColor &fond) const;

    // The icon of a position, of a score out of 100 and of a trend from -3 to 3; 0 is no icon.
    int getImagePosition(int position) const;
    int getImageScore(int score) const;
    int getImageTendance(int tendance) const;

    void dessinerTexteCentre(QPainter &p, const QRect &rect, const QString &texte) const;
    void dessinerTexteOriente(const QString &texte, QPainter &p, int x, int y, double angle) const;

    QStringList getNoms() const;             // every picture, in the order of the tables
    int getNumero(const QString &nom) const; // 0 for a picture without a number
    int getNombreDecodages() const;
};

const TFormG &FormG();

inline const QString policeDefaut = QStringLiteral("Arial");
inline const QString texteAbsent = QStringLiteral("-");

// "#ff0000" for red.
QString couleurVersHTML(const QColor &couleur);
