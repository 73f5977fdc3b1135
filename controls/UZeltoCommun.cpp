#include "controls/UZeltoCommun.h"

#include <QFontMetrics>
#include <QPainter>
#include <QWidget>

void DessinerFondParent(QWidget *controle, QPainter &toile)
{
    QWidget *parent = controle ? controle->parentWidget() : nullptr;
    if (!parent || controle->isWindow())
        return;

    const QRect zone = controle->geometry();
    toile.save();
    toile.translate(-zone.topLeft());
    if (!parent->isWindow() && !parent->autoFillBackground())
        DessinerFondParent(parent, toile);
    toile.setClipRect(zone, Qt::IntersectClip);
    QWidget::RenderFlags fond = QWidget::RenderFlags();
    if (parent->isWindow() || parent->autoFillBackground())
        fond |= QWidget::DrawWindowBackground;
    parent->render(&toile, zone.topLeft(), QRegion(zone), fond);

    for (QObject *objet : parent->children()) {
        if (objet == controle)
            break;
        auto *voisin = qobject_cast<QWidget *>(objet);
        if (voisin && !voisin->isWindow() && voisin->isVisible() && voisin->geometry().intersects(zone))
            voisin->render(&toile, voisin->pos(), QRegion(), QWidget::DrawChildren);
    }
    toile.restore();
}

LigneTexte::LigneTexte(const QFont &police)
{
    const QFontMetrics mesure(police);
    const int plus = police.pixelSize() < 14;
    hauteur = mesure.height() + plus;
    base = mesure.ascent() + plus;
}

QFont PoliceArial(int hauteur, bool gras)
{
    QFont police(QStringLiteral("Arial"));
    police.setPixelSize(hauteur);
    police.setBold(gras);
    return police;
}
