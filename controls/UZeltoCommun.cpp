#include "controls/UZeltoCommun.h"

#include <QFontMetrics>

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
