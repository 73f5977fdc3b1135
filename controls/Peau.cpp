#include "controls/Peau.h"

#include <QPainter>

void Peau::dessiner(QPainter &toile, const QRect &zone, int largeurDroite) const
{
    if (centre.isNull()) {
        toile.fillRect(zone, QColor(0xDB, 0xDE, 0xE4));
        return;
    }
    const int g = gauche.width();
    const int d = largeurDroite < 0 ? droite.width() : largeurDroite;
    const QRect milieu = zone.adjusted(g, 0, -d, 0);
    if (milieu.width() > 0)
        toile.drawImage(milieu, centre);
    toile.drawImage(QRect(zone.left(), zone.top(), g, zone.height()), gauche);
    toile.drawImage(QRect(zone.right() + 1 - d, zone.top(), d, zone.height()), droite);
}

QImage ImagePeau(const QString &)
{
    return {};
}

Peau LirePeau(const QString &prefixe)
{
    return {ImagePeau(prefixe + u'G'), ImagePeau(prefixe + u'C'), ImagePeau(prefixe + u'D')};
}
