#pragma once

#include <QTimer>
#include <QWidget>

// Shown while an analysis opens.
class PanelChargement : public QWidget
{
    Q_OBJECT
public:
    explicit PanelChargement(QWidget *parent = nullptr);

protected:
    void paintEvent(QPaintEvent *) override;
    void showEvent(QShowEvent *) override { m_horloge.start(); }
    void hideEvent(QHideEvent *) override { m_horloge.stop(); }

private:
    QTimer m_horloge;
    int m_points = 0;
};
