#include "displaykit/LibelleLien.h"

#include <QMouseEvent>

void LibelleLien::mousePressEvent(QMouseEvent *evenement)
{
    evenement->accept();
}

void LibelleLien::mouseReleaseEvent(QMouseEvent *evenement)
{
    if (evenement->button() == Qt::LeftButton && rect().contains(evenement->position().toPoint()))
        emit clic();
}
