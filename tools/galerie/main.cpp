// galerie --planche F.png: writes the contact sheet of all pictures, without a display.

#include "tools/galerie/planche.h"

#include <QApplication>

#include <cstdio>

int main(int argc, char **argv)
{
    if(argc != 3 || qstrcmp(argv[1], "--planche") != 0) {
        fprintf(stderr, "usage : galerie --planche F.png\n");
        return 2;
    }
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    if(!dessinerPlanche().save(QString::fromLocal8Bit(argv[2]))) {
        fprintf(stderr, "%s : impossible à écrire\n", argv[2]);
        return 1;
    }
}
