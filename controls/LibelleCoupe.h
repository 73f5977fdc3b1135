#pragma once

#include <QLabel>

// One line of plain text that never widens its window: dots stand for what doesn't fit, and a hint shows it whole.
class LibelleCoupe : public QLabel
{
    Q_OBJECT
public:
    explicit LibelleCoupe(QWidget *parent, Qt::TextElideMode coupe = Qt::ElideRight);

    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent *evenement) override;
    void paintEvent(QPaintEvent *) override;

private:
    QString visible() const;

    const Qt::TextElideMode m_coupe;
};
