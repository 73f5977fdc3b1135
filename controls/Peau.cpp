#include "controls/Peau.h"

#include "pictures/TFormG.h"

#include <QPainter>

void Peau::dessiner(QPainter &toile, const QRect &zone, int largeurDroite) const
{
    const int g = tailleImage(gauche).width();
    const int d = largeurDroite < 0 ? tailleImage(droite).width() : largeurDroite;
    const QRect milieu = zone.adjusted(g, 0, -d, 0);
    if (milieu.width() > 0)
        etirerImage(toile, milieu, centre);
    etirerImage(toile, QRect(zone.left(), zone.top(), g, zone.height()), gauche);
    etirerImage(toile, QRect(zone.right() + 1 - d, zone.top(), d, zone.height()), droite);
}

Peau LirePeau(const QString &prefixe)
{
    const TFormG &images = FormG();
    return {images.getImageNommee(prefixe + u'G'), images.getImageNommee(prefixe + u'C'),
            images.getImageNommee(prefixe + u'D')};
}
