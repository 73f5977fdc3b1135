#pragma once

#include <QLabel>
#include <QTimer>

// "Waiting for the first report", with a circle that turns while it can be seen.
class AttenteRapport : public QWidget
{
public:
    AttenteRapport(const QString &texte, QWidget *parent);

protected:
    void paintEvent(QPaintEvent *) override;
    void showEvent(QShowEvent *) override { m_animation.start(100); }
    void hideEvent(QHideEvent *) override { m_animation.stop(); }

private:
    QTimer m_animation;
    int m_pas = 0;
};
