#include "controls/LibelleCoupe.h"

#include <QHelpEvent>
#include <QPainter>
#include <QToolTip>

LibelleCoupe::LibelleCoupe(QWidget *parent, Qt::TextElideMode coupe) : QLabel(parent), m_coupe(coupe)
{
    setTextFormat(Qt::PlainText);
}

QSize LibelleCoupe::minimumSizeHint() const
{
    return {0, QLabel::minimumSizeHint().height()};
}

QString LibelleCoupe::visible() const
{
    return fontMetrics().elidedText(text(), m_coupe, contentsRect().width());
}

bool LibelleCoupe::event(QEvent *evenement)
{
    if (evenement->type() != QEvent::ToolTip || visible() == text())
        return QLabel::event(evenement);
    QToolTip::showText(static_cast<QHelpEvent *>(evenement)->globalPos(), "<p>" + text().toHtmlEscaped() + "</p>",
                       this);
    return true;
}

void LibelleCoupe::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.setPen(palette().color(foregroundRole()));
    toile.drawText(contentsRect(), int(alignment()) | Qt::TextSingleLine, visible());
}
