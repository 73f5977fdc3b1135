#pragma once

#include <QImage>
#include <qwindowdefs.h>

// What Qt has no words for, since it concerns windows of other programs. Without an X server all of it does nothing.
namespace x11 {

bool disponible();
// In device pixels; empty when the window is gone.
QSize taille(WId fenetre);
// The window that gets the keys, 0 for none.
WId clavier();
void donnerClavier(WId fenetre);
// Whether a native event says that the window now has the keys.
bool recoitClavier(const void *evenement, WId fenetre);
// True for the window itself too.
bool contient(WId ancetre, WId fenetre);
void masquer(WId fenetre);
// The server keeps the window's picture, with all that is docked in it, also where others cover it or the screen ends.
void garderImage(WId fenetre);
// The windows docked in it that are in sight, and where, in device pixels.
struct Ancree
{
    WId fenetre;
    QRect place;
};
QList<Ancree> ancrees(WId fenetre);
// That picture, in device pixels. It is null without an X server, and has transparent parts where that one keeps none.
QImage image(WId fenetre);

// The last press of a mouse button that any program of the suite heard, by the server's clock; 0 when there was none.
struct Pression
{
    quint32 heure = 0;
    QPoint place;
    bool aCote = false; // of an open menu or list, which it closed
};
Pression dernierePression();
void noterPression(const Pression &pression);
// What that one has brought up comes only now.
void renouvelerPression();
// The user did something in the suite just now, and then.
void noterAction(quint32 heure);
void noterAction();
// Brings a window to the front as the consequence of that. Desktops refuse it to a program that the user left alone.
void activer(WId fenetre);

// Some desktops put whatever appears in front of all. While this lives, a window of another program that the user works
// in, and that lies above `fenetre`, stays in front.
class GardeActive
{
public:
    explicit GardeActive(WId fenetre);
    ~GardeActive();
    Q_DISABLE_COPY_MOVE(GardeActive)

private:
    WId m_active = 0;
};

// A key, alone or with Ctrl.
struct Touche
{
    unsigned symbole; // of X11
    bool avecCtrl = true;
};
// They reach the window although a window inside it has the keys. Those that were reserved before no longer do.
void reserverTouches(WId fenetre, const QList<Touche> &touches);
// Whether a native event says that the keys have other places now: then they are reserved anew.
bool changeDisposition(const void *evenement);

} // namespace x11
