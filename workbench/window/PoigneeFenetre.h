#pragma once

#include <QWidget>

// The mark in the lower right corner by which the window is resized.
class PoigneeFenetre : public QWidget
{
public:
    explicit PoigneeFenetre(QWidget *fenetre);

protected:
    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *) override;
};
