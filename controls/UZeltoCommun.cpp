#include "controls/UZeltoCommun.h"

#include <QFontMetrics>
#include <QGuiApplication>
#include <QScreen>
#include <QStyleOptionFocusRect>
#include <QWidget>

void dessinerCadreClavier(QPainter &toile, const QWidget *controle, const QRect &place, bool surFonce)
{
    QStyleOptionFocusRect cadre;
    cadre.initFrom(controle);
    if (!cadre.state.testFlags(QStyle::State_HasFocus | QStyle::State_KeyboardFocusChange))
        return;
    cadre.rect = place;
    if (surFonce)
        cadre.palette.setColor(QPalette::WindowText, Qt::white);
    controle->style()->drawPrimitive(QStyle::PE_FrameFocusRect, &cadre, &toile, controle);
}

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
