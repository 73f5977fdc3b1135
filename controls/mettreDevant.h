#pragma once

class QWidget;

// Shows a window that the user asked for in this program or in another one of the suite, and gives it the keys.
void mettreDevant(QWidget *fenetre);
