/*
 * Fills and changes the plain chart data: points join a series in call order, a legend click
 * rewrites the visible flags, and one decimal separator is copied into the axes and series. The
 * two date functions convert between date-times and the local day numbers that points carry as x.
 */
#include "charts/TGraphique.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr qint64 Origine = 2415019; // 30 December 1899 as a Julian day
constexpr double MsParJour = 86400000.0;
} // namespace

void TSerie::ajouter(double x, double y, const QString &libelle, const QColor &couleur)
{
    TPointGraphique point;
    point.x = x;
    point.y = y;
    point.libelle = libelle;
    point.couleur = couleur;
    points.append(point);
}

void TSerie::ajouterTrou(double x)
{
    TPointGraphique point;
    point.x = x;
    point.trou = true;
    points.append(point);
}

void TSerie::ajouterBarre(double y, const QString &libelle, const QColor &couleur)
{
    // The place is the count of points so far, gaps included: the first bar stands at 0, the next
    // at 1.
    ajouter(points.size(), y, libelle, couleur);
}

bool TGraphique::aDesPoints() const
{
    return std::ranges::any_of(
        series, [](const TSerie &serie) { return std::ranges::any_of(serie.points, &TPointGraphique::utilisable); });
}

void TGraphique::basculerSerie(int serie)
{
    if (serie < 0 || serie >= series.size())
        return;
    const bool seule = legende.cases == TLegende::Radios;
    const QString titre = series[serie].titre;
    // Read before the loop, which overwrites the clicked series' flag. With radio buttons a second
    // click hides nothing.
    const bool visible = seule || !series[serie].visible;
    for (int i = 0; i < series.size(); ++i) {
        // A companion without an entry of its own (the dashed drops of a curve) goes with its title.
        const bool meme = i == serie || (!series[i].dansLegende && series[i].titre == titre);
        if (meme)
            series[i].visible = visible;
        else if (seule)
            series[i].visible = false;
    }
}

void TGraphique::choisirSeparateurDecimal(const QString &separateur)
{
    // Reaches only what exists now: a series added later keeps its own separator.
    for (TAxe &axe : axes)
        axe.separateurDecimal = separateur;
    for (TSerie &serie : series)
        serie.marques.separateurDecimal = separateur;
}

// Local days, so that a day begins at midnight on the axis.
double jourGraphique(const QDateTime &date)
{
    const QDateTime locale = date.toLocalTime();
    return locale.date().toJulianDay() - Origine + locale.time().msecsSinceStartOfDay() / MsParJour;
}

QDateTime dateGraphique(double jour)
{
    // Rounding down keeps the fraction positive before the origin: -0.25 splits into day -1 and
    // 0.75, 18:00 on 29 December 1899.
    const double entier = std::floor(jour);
    return QDateTime(QDate::fromJulianDay(Origine + qint64(entier)),
                     QTime::fromMSecsSinceStartOfDay(int((jour - entier) * MsParJour)));
}
