#include "controls/mettreDevant.h"

#include "platform/docking/x11.h"

#include <QWidget>

void mettreDevant(QWidget *fenetre)
{
    fenetre->setWindowState(fenetre->windowState() & ~Qt::WindowMinimized);
    fenetre->show();
    fenetre->raise();
    if (x11::disponible())
        x11::activer(fenetre->winId());
    else
        fenetre->activateWindow();
}
