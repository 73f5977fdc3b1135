#pragma once

#include <QLabel>

// A label that is clicked, such as the links under a filter.
class LibelleLien : public QLabel
{
    Q_OBJECT
public:
    using QLabel::QLabel;

signals:
    void clic();

protected:
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
};
