#include "charts/LegendeGraphique.h"

#include "charts/SignesEnCouleur.h"
#include "charts/TexteGraphique.h"
#include "charts/UGraphGenerique.h"

#include <QPainter>

#include <cmath>

namespace {
constexpr double Hauteur = 18;
constexpr double Symbole = 12;
constexpr double Case = 12;
constexpr double Ecart = 16;
constexpr double Marge = 6;

void peindreCase(QPainter &peintre, const QRectF &boite, const TLegende &legende, bool cochee)
{
    peintre.setPen(QPen(legende.couleur, 1));
    peintre.setBrush(Qt::white);
    if (legende.cases == TLegende::Radios) {
        peintre.drawEllipse(boite);
        peintre.setBrush(legende.couleur);
        if (cochee)
            peintre.drawEllipse(boite.center(), 2.5, 2.5);
        return;
    }
    peintre.drawRect(boite);
    if (cochee) {
        peintre.setPen(QPen(legende.couleur, 1.8));
        const QPointF coin = boite.topLeft();
        peintre.drawPolyline(QPolygonF{coin + QPointF(2.5, 5.5), coin + QPointF(4.8, 8), coin + QPointF(8.7, 2.8)});
    }
}
} // namespace

QList<LegendeGraphique::Entree> LegendeGraphique::entrees(const TGraphique &graphique, double largeurMaximale)
{
    const double avant = Symbole + 6 + (graphique.legende.cases ? Case + 4 : 0);
    QList<Entree> liste;
    const auto ajouter = [&](int indice, const QString &texte) {
        liste.append(Entree{indice, std::min(avant + largeurTexte(texte), largeurMaximale), {}});
    };
    if (graphique.legende.valeurs) {
        const auto points = graphique.series.isEmpty() ? QList<TPointGraphique>() : graphique.series.first().points;
        for (int i = 0; i < points.size(); ++i)
            ajouter(i, points[i].libelle.simplified());
    } else {
        for (int i = 0; i < graphique.series.size(); ++i) {
            if (graphique.series[i].dansLegende)
                ajouter(i, graphique.series[i].titre);
        }
    }
    return liste;
}

void LegendeGraphique::placer(const TGraphique &graphique, QRectF &libre)
{
    const TLegende &legende = graphique.legende;
    if (!legende.visible)
        return;
    const QList<Entree> liste = entrees(graphique, std::max(60.0, libre.width() * 0.45));
    if (liste.isEmpty())
        return;
    if (legende.cote == c_haut || legende.cote == c_bas)
        placerEnRangees(liste, legende.cote == c_haut, libre);
    else
        placerEnColonne(liste, legende.cote == c_gauche, libre);
}

// Rows as wide as the chart, each centred; at most two fifths of its height.
void LegendeGraphique::placerEnRangees(QList<Entree> entrees, bool enHaut, QRectF &libre)
{
    QList<QList<Entree>> rangees{{}};
    double x = 0;
    for (const Entree &entree : entrees) {
        if (x > 0 && x + entree.largeur > libre.width() - 2 * Marge) {
            rangees.append(QList<Entree>());
            x = 0;
        }
        rangees.last().append(entree);
        x += entree.largeur + Ecart;
    }
    const int places = std::max(1, int(libre.height() * 0.4 / Hauteur));
    while (rangees.size() > places)
        rangees.removeLast();

    const double hauteur = double(rangees.size()) * Hauteur + Marge;
    const double haut = enHaut ? libre.top() : libre.bottom() - hauteur;
    double y = haut + Marge / 2;
    for (const auto &rangee : rangees) {
        double largeur = -Ecart;
        for (const Entree &entree : rangee)
            largeur += entree.largeur + Ecart;
        double debut = std::round(libre.center().x() - largeur / 2);
        for (Entree entree : rangee) {
            entree.rect = QRectF(debut, y, entree.largeur, Hauteur);
            m_rect |= entree.rect;
            m_entrees.append(entree);
            debut += entree.largeur + Ecart;
        }
        y += Hauteur;
    }
    m_rect = QRectF(m_rect.left() - Marge, haut, m_rect.width() + 2 * Marge, hauteur);
    if (enHaut)
        libre.setTop(m_rect.bottom() + 4);
    else
        libre.setBottom(m_rect.top() - 4);
}

void LegendeGraphique::placerEnColonne(QList<Entree> entrees, bool aGauche, QRectF &libre)
{
    double largeur = 0;
    for (const Entree &entree : entrees)
        largeur = std::max(largeur, entree.largeur);
    const int places = std::max(1, int((libre.height() - Marge) / Hauteur));
    const double x = aGauche ? libre.left() + Marge : libre.right() - Marge - largeur;
    double y = libre.top() + Marge / 2;
    for (Entree &entree : entrees) {
        if (m_entrees.size() == places)
            break;
        entree.rect = QRectF(x, y, largeur, Hauteur);
        m_entrees.append(entree);
        y += Hauteur;
    }
    m_rect = QRectF(x - Marge, libre.top(), largeur + 2 * Marge, y + Marge / 2 - libre.top());
    if (aGauche)
        libre.setLeft(m_rect.right() + 8);
    else
        libre.setRight(m_rect.left() - 8);
}

int LegendeGraphique::entreeSous(const QPointF &place) const
{
    for (const Entree &entree : m_entrees) {
        if (entree.rect.contains(place))
            return entree.indice;
    }
    return -1;
}

void LegendeGraphique::peindre(QPainter &peintre, const TGraphique &graphique) const
{
    const TLegende &legende = graphique.legende;
    if (legende.cadre && !m_entrees.isEmpty()) {
        peintre.setPen(QPen(legende.couleur, 1));
        peintre.setBrush(Qt::white);
        peintre.drawRoundedRect(m_rect.adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
    }
    SignesEnCouleur signes;
    for (const Entree &entree : m_entrees) {
        const TSerie &serie = graphique.series[legende.valeurs ? 0 : entree.indice];
        QColor couleur = serie.couleur;
        QString texte = serie.titre;
        if (legende.valeurs) {
            const TPointGraphique &point = serie.points[entree.indice];
            couleur = point.couleur.isValid() ? point.couleur : CouleurSerie(entree.indice);
            texte = point.libelle.simplified();
        }
        double x = entree.rect.left();
        const double milieu = entree.rect.center().y();
        if (legende.cases && !legende.valeurs) {
            peindreCase(peintre, QRectF(x + 0.5, milieu - Case / 2 + 0.5, Case - 1, Case - 1), legende, serie.visible);
            x += Case + 4;
        }
        if (serie.genre == gs_ligne) {
            peintre.setPen(QPen(couleur, std::max(2.0, serie.epaisseur)));
            peintre.drawLine(QPointF(x, milieu), QPointF(x + Symbole, milieu));
            if (serie.cercles) {
                peintre.setPen(QPen(couleur, 1.5));
                peintre.setBrush(Qt::white);
                peintre.drawEllipse(QPointF(x + Symbole / 2, milieu), 3, 3);
            }
        } else {
            peintre.fillRect(QRectF(x, milieu - 5, Symbole, 10), couleur);
        }
        x += Symbole + 6;
        peintre.setPen(legende.couleur);
        const QRectF place(x, entree.rect.top(), entree.rect.right() - x + 1, entree.rect.height());
        texte = mesuresGraphique().elidedText(texte, Qt::ElideRight, place.width());
        peintre.drawText(place, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine | Qt::TextDontClip, texte);
        signes.peindre(peintre, texte, place);
    }
}
