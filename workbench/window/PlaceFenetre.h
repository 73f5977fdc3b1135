#pragma once

#include <QRect>
#include <QTimer>
#include <QWidget>

// Keeps a window without a frame on the screen when that one gets smaller, as it does by a look from another desk. The
// size and place that the user gave it come back with the room for them.
class PlaceFenetre : public QObject
{
public:
    // Puts the window into the middle of the screen. On a smaller one the least size is that of the screen.
    PlaceFenetre(QWidget *fenetre, const QSize &moindre);

protected:
    bool eventFilter(QObject *, QEvent *evenement) override;

private:
    void ecransChanges();
    void tenir();

    QWidget *const m_fenetre;
    const QSize m_moindre;
    QRect m_propre, m_libre; // the user's own place, and the room on its screen then
    QRect m_tenue;           // where the window was put last, by whomever
    bool m_ecransChanges = true;
    QTimer m_repos; // the window manager moves windows too when the screen changes, and somewhat later
};
