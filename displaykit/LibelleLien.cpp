#include "displaykit/LibelleLien.h"

#include "controls/GardePression.h"

#include <QMouseEvent>

void LibelleLien::mousePressEvent(QMouseEvent *evenement)
{
    GardePression::agirUneFois(this);
    evenement->accept();
}

void LibelleLien::mouseReleaseEvent(QMouseEvent *evenement)
{
    if (evenement->button() == Qt::LeftButton && rect().contains(evenement->position().toPoint()))
        emit clic();
}
