#include "controls/BoutonImage.h"

#include <QPainter>

BoutonImage::BoutonImage(const QImage &image, QWidget *parent) : QAbstractButton(parent), m_image(image)
{
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::NoFocus);
    resize(image.size());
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

void BoutonImage::paintEvent(QPaintEvent *)
{
    const QImage &image = underMouse() && !m_survolee.isNull() ? m_survolee : m_image;
    QPainter(this).drawImage((width() - image.width()) / 2, (height() - image.height()) / 2, image);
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
