#include "displaykit/PeintreSimple.h"

#include <QPainter>

namespace {

constexpr int marge = 6;

void dessinerCase(QPainter &peintre, const QRect &zone, bool cochee)
{
    QRect boite(0, 0, 11, 11);
    boite.moveCenter(zone.center());
    peintre.setPen(QColor(0x99, 0x99, 0x99));
    peintre.setBrush(Qt::white);
    peintre.drawRect(boite);
    if (!cochee)
        return;
    peintre.setPen(QPen(QColor(0, 102, 204), 2));
    peintre.drawPolyline(
        QPolygon({boite.topLeft() + QPoint(3, 6), boite.topLeft() + QPoint(5, 8), boite.topLeft() + QPoint(9, 3)}));
}

} // namespace

int PeintreSimple::dessinerCellule(QPainter *peintre, int colonne, int ligne, const QRect &zone)
{
    const Cellule cellule = m_grille.cellule(colonne, ligne);
    const bool entete = ligne < m_grille.lignesFixes();
    if (peintre)
        peintre->fillRect(zone, entete ? m_grille.couleurEntete() : QColor(Qt::white));
    if (cellule.maniere == Cellule::Libre) {
        if (peintre && cellule.dessin)
            cellule.dessin(*peintre, zone);
        return cellule.reserve;
    }
    if (m_grille.estCaseACocher(colonne, ligne)) {
        if (peintre)
            dessinerCase(*peintre, zone, m_grille.estCochee(colonne, ligne));
        return 11 + 2 * marge;
    }
    const QPixmap image = m_grille.image(colonne, ligne);
    if (peintre && !image.isNull())
        dessinerImageCellule(*peintre, zone, image, m_grille.margeImage(colonne, ligne));
    if (peintre) {
        peintre->setPen(Qt::black);
        peintre->drawText(zone.adjusted(marge, 0, -marge, 0), Qt::AlignVCenter | Qt::AlignLeft, cellule.texte);
    }
    const int texte = cellule.texte.isEmpty() ? 0 : m_grille.fontMetrics().horizontalAdvance(cellule.texte);
    return std::max(texte, image.width()) + 2 * marge;
}

int PeintreSimple::hauteurTexte(const Grille &grille, int colonne, int ligne, int largeur)
{
    const QRect place(0, 0, std::max(largeur - 2 * marge, 1), 1 << 20);
    return grille.fontMetrics().boundingRect(place, Qt::TextWordWrap, grille.texte(colonne, ligne)).height();
}

void dessinerImageCellule(QPainter &peintre, const QRect &zone, const QPixmap &image, int marge)
{
    const QRect place = zone.adjusted(marge, marge, -marge, -marge);
    QSize taille = image.size();
    if (taille.width() > place.width() || taille.height() > place.height())
        taille.scale(place.size(), Qt::KeepAspectRatio);
    QRect cible(QPoint(), taille);
    cible.moveCenter(place.center());
    peintre.setRenderHint(QPainter::SmoothPixmapTransform);
    peintre.drawPixmap(cible, image);
}
