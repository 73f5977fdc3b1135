#include "workbench/FenetreBase.h"

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "xcb"); // modules dock into the window, which needs X11
    QApplication application(argc, argv);
    FenetreBase fenetre;
    fenetre.show();
    return application.exec();
}
