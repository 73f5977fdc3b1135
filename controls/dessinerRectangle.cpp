#include "controls/dessinerRectangle.h"

#include <QPainter>

void dessinerRectangle(QPainter &toile, const QRect &rect)
{
    const QColor bord = toile.pen().color();
    toile.fillRect(rect, toile.brush());
    for (const int y : {rect.top(), rect.bottom()})
        toile.fillRect(rect.left(), y, rect.width(), 1, bord);
    for (const int x : {rect.left(), rect.right()})
        toile.fillRect(x, rect.top(), 1, rect.height(), bord);
}
