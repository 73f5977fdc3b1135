#include "controls/iconeSuite.h"

#include "pictures/TFormG.h"

#include <QPainter>

QIcon iconeSuite(const QColor &pastille)
{
    QIcon icone;
    for (const int cote : {16, 24, 32, 48, 64, 128, 256}) {
        // A copy, or the toolkit takes what is painted on it for the icon that was painted before.
        QPixmap image = QPixmap::fromImage(FormG().getImageNommee("marque" + QString::number(cote)).copy());
        image.setDevicePixelRatio(1); // an icon is chosen by its pixels
        if (pastille.isValid()) {
            QPainter toile(&image);
            toile.setRenderHint(QPainter::Antialiasing);
            toile.scale(image.width() / 16.0, image.height() / 16.0);
            toile.setPen(QPen(Qt::white, 1));
            toile.setBrush(pastille);
            toile.drawEllipse(QPointF(12, 12), 3.5, 3.5);
        }
        icone.addPixmap(image);
    }
    return icone;
}
