#include "controls/RangeeChoix.h"

#include "controls/UZeltoCommun.h"

#include <QKeyEvent>
#include <QPainter>

RangeeChoix::RangeeChoix(QWidget *parent) : QWidget(parent)
{
    setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
}

int RangeeChoix::rangVise() const
{
    const int choisi = rangChoisi();
    return std::max(0, choisi == m_choisiAlors ? m_vise : choisi);
}

void RangeeChoix::viser(int rang)
{
    m_vise = rang;
    m_choisiAlors = rangChoisi();
    amener(rang);
    update();
}

void RangeeChoix::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    dessiner(toile);
    const Choix vise = choix().value(rangVise());
    if (accessibleName() != vise.nom)
        setAccessibleName(vise.nom);
    if (!vise.place.isNull())
        dessinerCadreClavier(toile, this, vise.place.adjusted(3, 3, -3, -3), vise.surFonce); // within the skin's border
}

void RangeeChoix::keyPressEvent(QKeyEvent *event)
{
    if (!hasFocus()) // a key that a control on the row has no use for
        return QWidget::keyPressEvent(event);
    const int nombre = int(choix().size());
    const int vise = rangVise();
    switch (event->key()) {
    case Qt::Key_Left:
    case Qt::Key_Up:
    case Qt::Key_Right:
    case Qt::Key_Down: {
        const int pas = event->key() == Qt::Key_Left || event->key() == Qt::Key_Up ? -1 : 1;
        window()->setAttribute(Qt::WA_KeyboardFocusChange); // a message box may have hidden the frame
        viser(std::clamp(vise + pas, 0, std::max(0, nombre - 1)));
        break;
    }
    case Qt::Key_Space:
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (!event->isAutoRepeat() && vise < nombre)
            choisirRang(vise);
        break;
    default:
        QWidget::keyPressEvent(event);
    }
}

void RangeeChoix::focusInEvent(QFocusEvent *event)
{
    if (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason)
        viser(rangChoisi());
    else if (event->reason() == Qt::MouseFocusReason)
        window()->setAttribute(Qt::WA_KeyboardFocusChange, false); // a click shows no frame
    QWidget::focusInEvent(event);
}
