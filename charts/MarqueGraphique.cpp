#include "charts/MarqueGraphique.h"

#include "charts/TexteGraphique.h"
#include "charts/UGraphGenerique.h"

#include <QPainter>

#include <cmath>

QString texteMarque(const TSerie &serie, const TPointGraphique &point)
{
    const TStyleMarques &style = serie.marques;
    const QString valeur = formaterValeur(style.format, point.y, style.separateurDecimal);
    if (point.marque && !point.marque->texte.isEmpty())
        return enLignes(point.marque->texte).replace("[*NB*]", valeur);
    return style.libelles ? enLignes(point.libelle) : valeur;
}

QSizeF tailleMarque(const TSerie &serie, const TPointGraphique &point)
{
    if (point.marque && !point.marque->visible)
        return {};
    const QString texte = texteMarque(serie, point);
    return texte.isEmpty() ? QSizeF() : tailleTexte(texte).grownBy(serie.marques.marges);
}

// A text in yellow or light green can't be read on white, least of all on paper: it gets a darker shade.
static QColor lisibleSurBlanc(QColor couleur)
{
    const auto clarte = [&] {
        return 0.21 * std::pow(couleur.redF(), 2.2) + 0.72 * std::pow(couleur.greenF(), 2.2) +
               0.07 * std::pow(couleur.blueF(), 2.2);
    };
    while (clarte() > 0.3)
        couleur = couleur.darker(110);
    return couleur;
}

void peindreMarque(QPainter &peintre, const TSerie &serie, const TPointGraphique &point, const QRectF &rect,
                   const QMarginsF &marges)
{
    const TStyleMarques &style = serie.marques;
    const QColor couleur = point.marque && point.marque->couleur.isValid() ? point.marque->couleur : style.couleur;
    const QImage &image = point.marque && !point.marque->image.isNull() ? point.marque->image : style.image;
    if (!image.isNull())
        peintre.drawImage(rect, image);
    if (style.cadre) {
        peintre.setPen(QPen(couleur, 1));
        peintre.setBrush(Qt::white);
        peintre.drawRoundedRect(rect.adjusted(0.5, 0.5, -0.5, -0.5), 5, 5);
    }
    peintre.setPen(style.cadre ? lisibleSurBlanc(couleur) : couleur);
    peintre.drawText(rect.marginsRemoved(marges), Qt::AlignCenter | Qt::TextDontClip, texteMarque(serie, point));
}
