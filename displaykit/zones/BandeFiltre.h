#pragma once

#include <QWidget>

// The yellow ground of a filter in force, with the link that takes it away.
class BandeFiltre : public QWidget
{
    Q_OBJECT
public:
    explicit BandeFiltre(QWidget *panel);
    QRect rectLien() const;

signals:
    void enlever();

protected:
    void paintEvent(QPaintEvent *) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
};

// The count beside a filter's list.
class BadgeFiltre : public QWidget
{
public:
    explicit BadgeFiltre(QWidget *panel);
    void setNombre(int nombre);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    int m_nombre = 0;
};
