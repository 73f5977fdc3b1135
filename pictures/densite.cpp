#include "pictures/densite.h"

#include <QPainter>

#include <atomic>
#include <cmath>

static std::atomic<double> densiteChoisie = 1;

void choisirDensite(double densite)
{
    densiteChoisie = std::max(densite, 1.0);
}

double densiteImages()
{
    return densiteChoisie;
}

QSize tailleImage(const QImage &image)
{
    return image.deviceIndependentSize().toSize();
}

QImage imageVierge(const QSize &taille)
{
    QImage image(taille * densiteImages(), QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(densiteImages());
    image.fill(Qt::transparent);
    return image;
}

void etirerImage(QPainter &toile, const QRect &rect, const QImage &image)
{
    const QTransform versPixels = toile.deviceTransform();
    if (versPixels.type() != QTransform::TxScale)
        return toile.drawImage(rect, image);
    // Qt rounds place and size of each rectangle together; two that touch then overlap or leave a gap.
    const auto surPixel = [&](int x, int y) {
        const QPointF point = versPixels.map(QPointF(x, y));
        return QPointF(std::floor(point.x() + 0.5), std::floor(point.y() + 0.5));
    };
    const QRectF pixels(surPixel(rect.x(), rect.y()), surPixel(rect.x() + rect.width(), rect.y() + rect.height()));
    toile.drawImage(versPixels.inverted().mapRect(pixels), image);
}
