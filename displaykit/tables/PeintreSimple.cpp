#include "displaykit/tables/PeintreSimple.h"

#include "charts/couleurs.h"
#include "controls/TexteHTML.h"

#include <QPainter>

namespace {

constexpr int marge = 6;

void dessinerCase(QPainter &peintre, const QRect &zone, bool cochee)
{
    QRect boite(0, 0, 11, 11);
    boite.moveCenter(zone.center());
    peintre.setPen(Couleur::TexteDiscret);
    peintre.setBrush(Qt::white);
    peintre.drawRect(boite);
    if (!cochee)
        return;
    peintre.setPen(QPen(Couleur::Lien, 2));
    peintre.drawPolyline(
        QPolygon({boite.topLeft() + QPoint(3, 6), boite.topLeft() + QPoint(5, 8), boite.topLeft() + QPoint(9, 3)}));
}

// Line ends of a cell's text, whatever their form.
QString enLignes(QString texte)
{
    return texte.replace(QLatin1String("\r\n"), QLatin1String("<br />"))
        .replace(QLatin1String("\n\r"), QLatin1String("<br />"))
        .replace(u'\n', QLatin1String("<br />"));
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
    const QRect place = zone.adjusted(marge, 0, -marge, 0);
    const StyleTexte style;
    if (m_grille.balises() && !entete) {
        if (peintre)
            m_mesure.ecrireBalises(*peintre, style, place, enLignes(cellule.texte), place.height());
        return std::max(m_mesure.largeurBalises(style, enLignes(cellule.texte)), image.width()) + 2 * marge;
    }
    if (peintre)
        m_mesure.ecrire(*peintre, style, place.left(), place.top() + (place.height() - m_mesure.hauteur(style)) / 2,
                        m_mesure.tronquer(style, cellule.texte, place.width() + marge));
    return std::max(m_mesure.largeur(style, cellule.texte), image.width()) + 2 * marge;
}

int PeintreSimple::hauteurTexte(const Grille &grille, int colonne, int ligne)
{
    const int largeur = std::max(grille.largeurColonne(colonne) - 2 * marge, 1);
    const QString texte = grille.texte(colonne, ligne);
    TexteHTML html;
    html.definir(enLignes(grille.balises() ? texte : texte.toHtmlEscaped()), grille.font());
    return html.hauteur(largeur);
}

void dessinerImageCellule(QPainter &peintre, const QRect &zone, const QPixmap &image, int marge)
{
    const QRect place = zone.adjusted(marge, marge, -marge, -marge);
    const QSize taille = image.size().scaled(place.size(), Qt::KeepAspectRatio);
    QRect cible(QPoint(), taille);
    cible.moveCenter(place.center());
    peintre.setRenderHint(QPainter::SmoothPixmapTransform);
    peintre.drawPixmap(cible, image);
}
