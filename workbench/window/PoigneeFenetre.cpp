#include "workbench/window/PoigneeFenetre.h"

#include "pictures/TFormG.h"

#include <QPainter>
#include <QWindow>

PoigneeFenetre::PoigneeFenetre(QWidget *fenetre) : QWidget(fenetre)
{
    setFixedSize(8, 8);
    setCursor(Qt::SizeFDiagCursor);
}

void PoigneeFenetre::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.drawImage(0, 0, FormG().getImageNommee("poigneeFenetre"));
}

void PoigneeFenetre::mousePressEvent(QMouseEvent *)
{
    window()->windowHandle()->startSystemResize(Qt::RightEdge | Qt::BottomEdge);
}
