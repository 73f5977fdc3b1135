#pragma once

#include "charts/couleurs.h"

#include <QColor>
#include <QDateTime>
#include <QImage>
#include <QList>
#include <QMargins>
#include <QString>

#include <cmath>
#include <functional>
#include <optional>

// What a chart shows: plain values that a thread can fill and hand over. UGraphGenerique gives it the suite's
// look, TDessinGraphique draws it. Sizes are pixels.

enum TGenreSerie {
    gs_barres = 0,
    gs_barresHorizontales = 1,
    gs_ligne = 2,
    gs_aire = 3,
    gs_barres3D = 4, // drawn flat
    gs_camembert = 5,
};

enum TCote { c_gauche = 0, c_droite = 1, c_haut = 2, c_bas = 3 };
inline bool estCouche(TCote cote)
{
    return cote >= c_haut;
}

// How bars (and areas) of several series at the same position stand together.
enum TEmpilement { e_coteACote, e_superposees, e_empilees, e_empilees100 };

// A label at a point; what is left empty comes from the series' style.
struct TMarque
{
    QString texte;
    QColor couleur;
    QImage image;
    bool visible = true;
};

struct TStyleMarques
{
    bool visibles = false;
    bool libelles = false; // the point's label instead of its value
    bool cadre = false;    // a rounded white bubble framed in the colour
    QColor couleur = Couleur::Texte;
    QImage image; // drawn behind the text
    QMargins marges{4, 1, 4, 1};
    QString format = "#,##0.##"; // of the value, which also takes the place of "[*NB*]" in a point's own text
    QString separateurDecimal = ".";
};

struct TPointGraphique
{
    double x = 0; // place on the label axis: a number, or a date as jourGraphique gives it
    double y = 0;
    QString libelle;
    QColor couleur; // without one that of the series; Qt::transparent leaves a bar clear
    bool trou = false;
    std::optional<TMarque> marque;
    // Measured in part only. A line passes it by; beyond the line's ends dashes lead to it.
    bool incertain = false;

    // Neither a gap nor something that is no number.
    bool utilisable() const { return !trou && std::isfinite(x) && std::isfinite(y); }
};

struct TSerie
{
    TGenreSerie genre = gs_ligne;
    QString titre;
    QColor couleur;
    QList<TPointGraphique> points;
    bool visible = true; // what the legend's ticks change
    bool dansLegende = true;
    TCote axeX = c_bas; // carries the places; for lying bars the left axis
    TCote axeY = c_gauche;
    TStyleMarques marques;

    double epaisseur = 1;
    bool tirets = false;
    bool escalier = false; // an area that keeps each value until the next point
    int cercles = 0;       // radius of the circles on the points, 0 for none
    bool cerclesPleins = false;

    int largeurBarre = 70; // per cent of the room of one position
    bool margesCote = true;
    QColor contour; // without one bars have no outline
    double origine = 0;
    TEmpilement empilement = e_coteACote;

    bool estBarre() const { return genre == gs_barres || genre == gs_barresHorizontales || genre == gs_barres3D; }
    bool estEmpilee() const { return empilement == e_empilees || empilement == e_empilees100; }
    void ajouter(double x, double y, const QString &libelle = {}, const QColor &couleur = {});
    void ajouterTrou(double x);
    // At the next whole position.
    void ajouterBarre(double y, const QString &libelle, const QColor &couleur = {});
};

struct TAxe
{
    bool visible = true;
    std::optional<double> minimum, maximum; // automatic without
    int decalageMinimum = 0, decalageMaximum = 0;
    bool inverse = false;
    bool logarithmique = false;
    bool dates = false;
    double increment = 0; // smallest step between two labels
    int ecart = 0;        // smallest distance between two labels
    QString format = "#,##0";
    QString separateurDecimal = ".";
    QString formatDate = "dd/MM/yy";

    bool etiquettes = true;
    bool inclinable = false;       // on the bottom axis: names that don't fit level are slanted rather than cut
    QList<double> valeursChoisies; // labels here only
    // The last word on a label: gets its value and its text.
    std::function<QString(double valeur, const QString &texte)> surEtiquette;

    QString titre;
    QColor couleurTitre{0x14, 0x1B, 0x55};
    QColor couleurEtiquettes{0x70, 0x70, 0x70};
    QColor couleurLigne{Qt::white};
    int epaisseurLigne = 1;
    bool graduations = false;
    QColor couleurGrille{0xDC, 0xDC, 0xDC};
    bool grille = true;
    int grilleTousLes = 1; // one line for so many labels
    // Where the axis stands between the edges of the plot, in per cent from its own side.
    double position = 0;

    void borner(double min, double max)
    {
        minimum = min;
        maximum = max;
    }
};

// A range of the left axis, coloured behind everything else.
struct TBande
{
    double debut = 0, fin = 0;
    QColor couleur;
};

struct TLegende
{
    enum Cases { Aucune = 0, Coches = 1, Radios = 2 };
    bool visible = false;
    TCote cote = c_bas;
    Cases cases = Aucune;
    bool valeurs = false; // the points of the first series instead of the series
    bool cadre = false;
    QColor couleur = Couleur::Texte;
};

struct TGraphique
{
    QColor fond{Qt::white};
    QMargins marges{10, 10, 15, 8};
    QList<TSerie> series;
    TAxe axes[4]; // by TCote
    QList<TBande> bandes;
    TLegende legende;

    TAxe &axe(TCote cote) { return axes[cote]; }
    const TAxe &axe(TCote cote) const { return axes[cote]; }
    // Whether there is any point to draw.
    bool aDesPoints() const;
    // What a click on an entry of the legend does: with ticks it flips the curve, with radio buttons it leaves that
    // one alone.
    void basculerSerie(int serie);
    // In all numbers that the painter writes.
    void choisirSeparateurDecimal(const QString &separateur);
};

// Dates on an axis are days, with the time as their fraction.
double jourGraphique(const QDateTime &date);
QDateTime dateGraphique(double jour);
