#pragma once

#include <QTimer>
#include <QWidget>

class TLabelHTML;

// A speech bubble that shows a short message for a while, over its parent. Clicks go through it.
class TFrameMessagePopUp : public QWidget
{
    Q_OBJECT

public:
    explicit TFrameMessagePopUp(QWidget *parent);

    // Its tip points at that point of the screen. Escape what comes from outside.
    void Afficher(const QString &html, const QPoint &point, int millisecondes);
    void Masquer();

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const QImage img_bull;
    TLabelHTML *lb_message;
    QTimer TimerFin;
};
