#include "runtime/text/ordinaux.h"

#include "platform/Textes.h"

QString suffixeOrdinal(int rang, const QString &premier, const QString &autre)
{
    if (!langueAnglaise())
        return rang == 1 ? premier : autre;
    const bool dizaine = rang % 100 / 10 == 1; // 11th to 13th, 111th to 113th
    switch (dizaine ? 0 : rang % 10) {
    case 1:
        return QStringLiteral("st");
    case 2:
        return QStringLiteral("nd");
    case 3:
        return QStringLiteral("rd");
    default:
        return QStringLiteral("th");
    }
}
