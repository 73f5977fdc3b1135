#pragma once

#include <QSize>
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
// A key with Ctrl reaches the window although a window inside it has the keys. `symbole` is the key's X11 symbol.
void reserverTouche(WId fenetre, unsigned symbole);

} // namespace x11
