#pragma once

#include <QAbstractButton>
#include <QImage>

// A picture to click, such as a close mark: it answers like a button and looks like the picture alone. A screen reader
// says its balloon text; give one without that an accessible name.
class BoutonImage : public QAbstractButton
{
    Q_OBJECT

public:
    explicit BoutonImage(const QImage &image, QWidget *parent = nullptr);
    void setImage(const QImage &image);
    // Shown while the mouse is over it.
    void setImageSurvolee(const QImage &image);
    QSize sizeHint() const override;

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;

private:
    QImage m_image, m_survolee;
};
