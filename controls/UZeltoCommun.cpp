#include "controls/UZeltoCommun.h"

#include <QFontMetrics>
#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

LigneTexte::LigneTexte(const QFont &police)
{
    const QFontMetrics mesure(police);
    const int plus = police.pixelSize() < 14;
    hauteur = mesure.height() + plus;
    base = mesure.ascent() + plus;
}

QFont PoliceArial(int hauteur, bool gras)
{
    QFont police(QStringLiteral("Arial"));
    police.setPixelSize(hauteur);
    police.setBold(gras);
    return police;
}

QRect ecranSous(const QPoint &point, const QWidget *fenetre)
{
    const QScreen *ecran = QGuiApplication::screenAt(point);
    if (!ecran)
        ecran = fenetre ? fenetre->screen() : QGuiApplication::primaryScreen();
    return ecran->availableGeometry();
}
