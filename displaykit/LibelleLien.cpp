#include "displaykit/LibelleLien.h"

#include "controls/GardePression.h"
#include "controls/UZeltoCommun.h"

#include <QAbstractButton>
#include <QMouseEvent>
#include <QPainter>

LibelleLien::LibelleLien(const QString &texte, QWidget *parent) : QLabel(texte, parent)
{
    setFocusPolicy(Qt::TabFocus);
    GardePression::agirUneFois(this);
}

void LibelleLien::accompagner(QAbstractButton *bouton)
{
    setFocusPolicy(Qt::NoFocus);
    GardePression::agirUneFois(this, false);
    connect(this, &LibelleLien::clic, bouton, &QAbstractButton::click);
}

void LibelleLien::paintEvent(QPaintEvent *evenement)
{
    QLabel::paintEvent(evenement);
    QPainter toile(this);
    dessinerCadreClavier(toile, this, rect());
}

void LibelleLien::keyPressEvent(QKeyEvent *evenement)
{
    const int touche = evenement->key();
    if (touche != Qt::Key_Return && touche != Qt::Key_Enter && touche != Qt::Key_Space)
        return QLabel::keyPressEvent(evenement);
    if (!evenement->isAutoRepeat())
        emit clic();
}

void LibelleLien::mousePressEvent(QMouseEvent *evenement)
{
    evenement->accept();
}

void LibelleLien::mouseReleaseEvent(QMouseEvent *evenement)
{
    if (evenement->button() == Qt::LeftButton && rect().contains(evenement->position().toPoint()))
        emit clic();
}
