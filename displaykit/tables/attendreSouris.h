#pragma once

#include "displaykit/tables/Grille.h"

// What comes by itself around a table moves its rows, and a click that is on its way lands on another one. So it waits:
// true while the mouse is over a table of the page, and `suite` is called when it leaves.
//
//     if (attendreSouris(page, this, &TframeVJXHaut::Actualiser))
//         return;
template<class T>
bool attendreSouris(const QWidget *page, T *objet, void (T::*suite)())
{
    for (const Grille *tableau : page->findChildren<Grille *>())
        if (tableau->viewport()->underMouse()) {
            QObject::connect(tableau, &Grille::sortie, objet, suite,
                             Qt::ConnectionType(Qt::UniqueConnection | Qt::SingleShotConnection));
            return true;
        }
    return false;
}
