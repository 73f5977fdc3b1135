#pragma once

#include <QMargins>
#include <QPointer>
#include <QWindow>

// The window of this program inside the window of another one.
//
// X11 and Qt disagree about such a window: for Qt it is a top-level one, for the desktop it is none. So this class
// takes the keys when Qt believes to have them, and names the host as the owner of every dialog.
class FenetreAncree : public QObject
{
public:
    // `fenetre` wasn't shown yet. It must keep its X window: a browser or OpenGL view in it gets a window of its own.
    explicit FenetreAncree(QWindow *fenetre, QObject *parent = nullptr);

    // Puts it into the host, still hidden. False when there is no such window. Without an X server, as in tests, it
    // stays where it is.
    bool ancrer(WId hote);
    // The whole host but these margins.
    QRect place(const QMargins &marges) const;

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void prendreClavier();

    const QPointer<QWindow> m_fenetre;
    std::unique_ptr<QWindow> m_hote;
};
