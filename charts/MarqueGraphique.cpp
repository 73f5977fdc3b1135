#include "charts/MarqueGraphique.h"

#include "charts/TexteGraphique.h"
#include "charts/UGraphGenerique.h"

#include <QPainter>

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

void peindreMarque(QPainter &peintre, const TSerie &serie, const TPointGraphique &point, const QRectF &rect)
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
    peintre.setPen(couleur);
    peintre.drawText(rect.marginsRemoved(style.marges), Qt::AlignCenter | Qt::TextDontClip, texteMarque(serie, point));
}
