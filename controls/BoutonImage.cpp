#include "controls/BoutonImage.h"

#include "controls/UZeltoCommun.h"
#include "pictures/densite.h"

#include <QKeyEvent>
#include <QPainter>

BoutonImage::BoutonImage(const QImage &image, QWidget *parent) : QAbstractButton(parent), m_image(image)
{
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::NoFocus); // most stand beside something that does the same
    resize(tailleImage(image));
}

void BoutonImage::setImage(const QImage &image)
{
    m_image = image;
    updateGeometry();
    update();
}

void BoutonImage::setImageSurvolee(const QImage &image)
{
    m_survolee = image;
    update();
}

QSize BoutonImage::sizeHint() const
{
    return tailleImage(m_image);
}

bool BoutonImage::event(QEvent *event)
{
    if (event->type() == QEvent::ToolTipChange)
        setAccessibleName(toolTip());
    return QAbstractButton::event(event);
}

void BoutonImage::paintEvent(QPaintEvent *)
{
    const QImage &image = underMouse() && !m_survolee.isNull() ? m_survolee : m_image;
    const QSize reste = size() - tailleImage(image);
    QPainter toile(this);
    toile.setOpacity(isEnabled() ? 1 : 0.4);
    toile.drawImage(reste.width() / 2, reste.height() / 2, image);
    dessinerCadreClavier(toile, this, rect());
}

void BoutonImage::keyPressEvent(QKeyEvent *event)
{
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
        QAbstractButton::keyPressEvent(event);
    else if (!event->isAutoRepeat())
        click();
}

void BoutonImage::enterEvent(QEnterEvent *event)
{
    update();
    QAbstractButton::enterEvent(event);
}

void BoutonImage::leaveEvent(QEvent *event)
{
    update();
    QAbstractButton::leaveEvent(event);
}
