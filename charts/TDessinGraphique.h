#pragma once

#include "charts/Camembert.h"
#include "charts/EchelleGraphique.h"
#include "charts/LegendeGraphique.h"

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
    // The nearest point of a line within 5 pixels, the first bar or the slice that holds the place.
    Touche RechercherPointLigne(const QPointF &place) const;
    Touche RechercherPointBarre(const QPointF &place) const;
    Touche RechercherTranche(const QPointF &place) const;
    // Whichever of the three there is.
    Touche pointSous(const QPointF &place) const;
    // The series whose legend entry lies there, -1 for none; in a legend of values the point.
    int legendeSous(const QPointF &place) const { return m_legende.entreeSous(place); }

    QRectF rectLegende() const { return m_legende.rect(); }
    const QList<LegendeGraphique::Entree> &entreesLegende() const { return m_legende.entrees(); }
    // Where a point was drawn: the place for its balloon.
    QPointF position(int serie, int point) const;
    // The place of a value between the ends of an axis.
    double pixel(TCote axe, double valeur) const { return m_echelles[axe].pixel(valeur); }

private:
    struct Barre
    {
        int serie, point;
        QRectF rect;
        bool versHaut; // grows towards larger values
    };

    void placerAxes();
    void poserEchelle(TCote cote);
    double epaisseurAxe(TCote cote) const;
    void placerBarres(TCote cote);
    QPointF place(const TSerie &serie, const TPointGraphique &point) const;
    double ligneAxe(TCote cote) const;

    void peindreFond(QPainter &peintre) const;
    void peindreGrille(QPainter &peintre, TCote cote) const;
    void peindreAxe(QPainter &peintre, TCote cote) const;
    void peindreTitre(QPainter &peintre, TCote cote, double etiquettes) const;
    void peindreSerie(QPainter &peintre, int indice) const;
    void peindreLigne(QPainter &peintre, const TSerie &serie) const;
    void peindreAire(QPainter &peintre, const TSerie &serie) const;
    void peindreCercles(QPainter &peintre, const TSerie &serie) const;
    void peindreMarques(QPainter &peintre) const;
    QRectF rectMarque(const Barre &barre, const QSizeF &taille) const;

    TGraphique m_graphique;
    QSizeF m_taille;
    QRectF m_trace;
    LegendeGraphique m_legende;
    EchelleGraphique m_echelles[4]; // by TCote
    QList<Barre> m_barres;
    int m_serieCamembert = -1;
    Camembert m_camembert;
};
