/*
 * Lays out, paints and hit-tests a pie. placer comes first and is meant to run once per object,
 * since it adds slices to those already there; it also fixes the centre, the radius and whether
 * labels show. peindre, trancheSous and centre only read that result. Angles run counter-clockwise
 * from the right while pixel y grows downwards, hence the sign changes on y.
 */
#include "charts/Camembert.h"

#include "charts/MarqueGraphique.h"
#include "charts/UGraphGenerique.h"

#include <QPainter>

#include <cmath>

namespace {
bool aUneTranche(const TPointGraphique &point)
{
    // Both loops of placer use this test, so the total covers exactly the points that get a slice.
    return !point.trou && std::isfinite(point.y) && point.y > 0;
}

QColor couleurTranche(const TSerie &serie, int point)
{
    const QColor propre = serie.points[point].couleur;
    // Goes by the index of the point, so a point without a slice still uses up its colour.
    return propre.isValid() ? propre : CouleurSerie(point);
}
} // namespace

QPointF Camembert::Tranche::sens() const
{
    // Unit vector to the middle of the slice: debut 0 and etendue 90 give about (0.71, -0.71), up
    // and to the right.
    const double angle = (debut + etendue / 2) * M_PI / 180;
    return {std::cos(angle), -std::sin(angle)};
}

void Camembert::placer(const TSerie &serie, const QRectF &place, bool avecLegende)
{
    double total = 0;
    QSizeF marque;
    for (const TPointGraphique &point : serie.points) {
        if (!aUneTranche(point))
            continue;
        total += point.y;
        if (serie.marques.visibles || point.marque)
            marque = marque.expandedTo(tailleMarque(serie, point));
    }
    m_centre = place.center();
    // Reads marque by reference, so a second call after the reset gives the radius without labels.
    // A place of 400 by 300 with a largest label of 80 by 20 gives min(200 - 80 - 20, 150 - 10 -
    // 10) = 100.
    const auto rayon = [&] {
        const double ecart = marque.isEmpty() ? 0 : 20;
        return std::min(place.width() / 2 - marque.width() - ecart,
                        place.height() / 2 - marque.height() / 2 - ecart / 2);
    };
    m_rayon = rayon();
    // With a legend, labels go once the radius is no more than 0.3 of the shorter side, 90 in that
    // example.
    m_marques = !avecLegende || m_rayon > 0.3 * std::min(place.width(), place.height());
    if (!m_marques) {
        marque = {};
        m_rayon = rayon();
    }
    m_rayon = std::max(10.0, m_rayon);
    if (!serie.visible)
        return;
    // Starts at the top and goes clockwise by lowering debut: values 1 and 3 give debut 0 over 90
    // degrees, then debut -270 over 270.
    double debut = 90;
    for (int i = 0; i < serie.points.size(); ++i) {
        if (!aUneTranche(serie.points[i]))
            continue;
        const double etendue = 360 * serie.points[i].y / total;
        debut -= etendue;
        m_tranches.append(Tranche{i, debut, etendue});
    }
}

int Camembert::trancheSous(const QPointF &place) const
{
    const QPointF ecart = place - m_centre;
    if (std::hypot(ecart.x(), ecart.y()) > m_rayon)
        return -1;
    const double angle = std::atan2(-ecart.y(), ecart.x()) * 180 / M_PI;
    for (const Tranche &tranche : m_tranches) {
        // Adding 720 keeps the dividend positive, as fmod would keep a minus sign. On a shared
        // border the earlier slice wins.
        if (std::fmod(angle - tranche.debut + 720, 360) <= tranche.etendue)
            return tranche.point;
    }
    return -1;
}

QPointF Camembert::centre(int point) const
{
    for (const Tranche &tranche : m_tranches) {
        if (tranche.point == point)
            return m_centre + 0.6 * m_rayon * tranche.sens();
    }
    return m_centre;
}

// Labels of one side never cover each other.
QList<Camembert::Marque> Camembert::placerMarques(const TSerie &serie, const QSizeF &toile, bool droite) const
{
    QList<Marque> cote;
    for (const Tranche &tranche : m_tranches) {
        const TPointGraphique &point = serie.points[tranche.point];
        const QSizeF taille = tailleMarque(serie, point);
        const QPointF sens = tranche.sens();
        if ((sens.x() >= 0) != droite || taille.isEmpty() || !(serie.marques.visibles || point.marque))
            continue;
        const QPointF bout = m_centre + (m_rayon + 16) * sens;
        const QPointF coin(droite ? bout.x() : bout.x() - taille.width(), bout.y() - taille.height() / 2);
        cote.append(Marque{tranche.point, m_centre + m_rayon * sens, QRectF(coin, taille), 0});
    }
    // The two passes below keep this order; unsorted, the lines of one side could cross.
    std::sort(cote.begin(), cote.end(), [](const Marque &a, const Marque &b) { return a.ancre.y() < b.ancre.y(); });
    // Down from the top, then back up where the foot is passed.
    double y = 2;
    for (Marque &marque : cote) {
        marque.rect.moveTop(std::max(marque.rect.top(), y));
        y = marque.rect.bottom() + 3;
    }
    y = toile.height() - 2;
    // On a canvas 90 high, two labels 20 high with tops at 50 and 73 end up at 45 and 68.
    for (auto marque = cote.rbegin(); marque != cote.rend(); ++marque) {
        marque->rect.moveBottom(std::min(marque->rect.bottom(), y));
        y = marque->rect.top() - 3;
    }
    for (Marque &marque : cote) {
        // Pushed up or down, it has to stay beside the disc.
        const double dy = std::max({0.0, marque.rect.top() - m_centre.y(), m_centre.y() - marque.rect.bottom()});
        const double libre = m_rayon + 12;
        // Half the chord, at height dy, of a circle 12 beyond the rim: radius 100 and dy 67.2 give
        // 89.6.
        const double dx = dy < libre ? std::sqrt(libre * libre - dy * dy) : 0;
        if (droite)
            marque.rect.moveLeft(std::max(marque.rect.left(), m_centre.x() + dx));
        else
            marque.rect.moveRight(std::min(marque.rect.right(), m_centre.x() - dx));
        marque.bord = droite ? marque.rect.left() : marque.rect.right();
    }
    return cote;
}

void Camembert::peindre(QPainter &peintre, const TSerie &serie, const QSizeF &toile) const
{
    QList<Marque> marques;
    if (m_marques)
        marques = placerMarques(serie, toile, true) + placerMarques(serie, toile, false);
    // The lines lie under the slices, so that none crosses another one's.
    peintre.setPen(QPen(QColor(70, 70, 70), 1));
    for (const Marque &marque : std::as_const(marques))
        peintre.drawLine(marque.ancre, QPointF(marque.bord, marque.rect.center().y()));

    const QRectF disque(m_centre.x() - m_rayon, m_centre.y() - m_rayon, 2 * m_rayon, 2 * m_rayon);
    // A full-circle drawPie would also stroke a radius in white, so a lone slice is drawn as an
    // ellipse without a pen.
    const bool seule = m_tranches.size() == 1;
    peintre.setPen(seule ? QPen(Qt::NoPen) : QPen(Qt::white, 3, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    for (const Tranche &tranche : m_tranches) {
        peintre.setBrush(couleurTranche(serie, tranche.point));
        if (seule)
            peintre.drawEllipse(disque);
        else
            peintre.drawPie(disque, qRound(tranche.debut * 16), qRound(tranche.etendue * 16));
    }
    for (const Marque &marque : std::as_const(marques)) {
        // A copy, so the default mark and colour filled in below do not reach the series.
        TPointGraphique point = serie.points[marque.point];
        if (!point.marque)
            point.marque = TMarque();
        if (!point.marque->couleur.isValid())
            point.marque->couleur = couleurTranche(serie, marque.point);
        peindreMarque(peintre, serie, point, marque.rect, serie.marques.marges);
    }
}
