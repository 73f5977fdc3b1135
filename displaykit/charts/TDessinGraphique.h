#pragma once

#include "displaykit/charts/TGraphique.h"

#include <QPainterPath>
#include <QRectF>

class QPainter;

// A chart laid out once for a size in pixels: paints it and tells what lies under a point. Needs no window; a painter
// with another scale gives the same picture, larger.
class TDessinGraphique
{
public:
    TDessinGraphique(const TGraphique &graphique, const QSize &taille);

    void peindre(QPainter &peintre) const;

    // For reports and the clipboard: the chart as a screen of that size shows it, in a picture `echelle` times as
    // large, or in a rectangle of any painter.
    static QImage image(const TGraphique &graphique, const QSize &taille, double echelle = 1);
    static void peindreDans(const TGraphique &graphique, const QSize &taille, QPainter &peintre, const QRectF &cible);

    struct Touche
    {
        int serie = -1;
        int point = -1;
        explicit operator bool() const { return serie >= 0; }
        bool operator==(const Touche &) const = default;
    };
    // The first point of a line within 5 pixels, the first bar or the slice that holds the place.
    Touche RechercherPointLigne(const QPointF &place) const;
    Touche RechercherPointBarre(const QPointF &place) const;
    Touche RechercherTranche(const QPointF &place) const;
    // Whichever of the three there is.
    Touche pointSous(const QPointF &place) const;
    // The series whose legend entry lies there, -1 for none; in a legend of values the point.
    int legendeSous(const QPointF &place) const;

    QRectF rectLegende() const { return m_legende; }
    QRectF rectTrace() const { return m_trace; }
    // Where a point was drawn: the place for its balloon.
    QPointF position(int serie, int point) const;
    // The place of a value between the ends of an axis.
    double pixel(TCote axe, double valeur) const { return m_echelles[axe].pixel(valeur); }

private:
    struct Etiquette
    {
        double valeur;
        QString texte;
    };
    struct Echelle
    {
        bool utile = false; // there is something to measure
        double bas = 0, haut = 1;
        bool logarithmique = false;
        double debut = 0, fin = 1; // the pixels of both ends
        double pixel(double valeur) const;
    };
    struct EntreeLegende
    {
        int indice;
        QRectF rect;
    };
    struct Barre
    {
        int serie, point;
        QRectF rect;
        bool versHaut; // grows towards larger values
    };
    struct Tranche
    {
        int serie, point;
        double debut, etendue; // degrees, counter-clockwise from the right
    };

    static bool horizontal(TCote cote) { return cote >= c_haut; }
    bool axeLibelles(TCote cote) const;
    void placerLegende();
    void placerAxes();
    void mesurer(TCote cote);
    void etendre(TCote cote);
    void graduer(TCote cote);
    QList<Etiquette> etiquettesNombres(const TAxe &axe, const Echelle &echelle, double longueur, bool couche) const;
    QList<Etiquette> etiquettesDates(const TAxe &axe, const Echelle &echelle, double longueur) const;
    QList<Etiquette> etiquettesLog(const Echelle &echelle) const;
    void eclaircir(TCote cote);
    double epaisseurAxe(TCote cote) const;
    void placerBarres();
    void placerTranches();
    double bas(TCote cote) const;

    void peindreAxe(QPainter &peintre, TCote cote) const;
    void peindreGrille(QPainter &peintre, TCote cote) const;
    void peindreLigne(QPainter &peintre, const TSerie &serie) const;
    void peindreAire(QPainter &peintre, const TSerie &serie) const;
    void peindreCercles(QPainter &peintre, const TSerie &serie) const;
    void peindreCamembert(QPainter &peintre) const;
    void peindreMarques(QPainter &peintre) const;
    void peindreLegende(QPainter &peintre) const;
    QString texteMarque(const TSerie &serie, const TPointGraphique &point) const;
    QSizeF tailleMarque(const TSerie &serie, const TPointGraphique &point) const;
    void peindreMarque(QPainter &peintre, const TSerie &serie, const TPointGraphique &point, const QRectF &rect) const;
    QPointF place(const TSerie &serie, const TPointGraphique &point) const;

    TGraphique m_graphique;
    QSizeF m_taille;
    QRectF m_trace;
    QRectF m_legende;
    QList<EntreeLegende> m_entrees;
    Echelle m_echelles[4];
    QList<Etiquette> m_etiquettes[4];
    QList<Barre> m_barres;
    QList<Tranche> m_tranches;
    QPointF m_centre;
    double m_rayon = 0;
    bool m_marquesTranches = true;
};
