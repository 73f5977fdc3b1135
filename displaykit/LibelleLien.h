#pragma once

#include <QLabel>

class QAbstractButton;

// A label that is clicked, such as the links under a filter. Tab reaches it, Enter or the space bar follows it.
class LibelleLien : public QLabel
{
    Q_OBJECT
public:
    explicit LibelleLien(const QString &texte = {}, QWidget *parent = nullptr);

    // The text beside a check box or a radio button: a part of that one, which has the keys and hears each press.
    void accompagner(QAbstractButton *bouton);

signals:
    void clic();

protected:
    void paintEvent(QPaintEvent *evenement) override;
    void keyPressEvent(QKeyEvent *evenement) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
};
