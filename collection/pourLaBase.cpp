#include "collection/pourLaBase.h"

static constexpr qsizetype OCTETS_MAX = 2000;

QString pourLaBase(QString texte)
{
    texte.remove(QChar(0));
    if (texte.size() * 3 <= OCTETS_MAX)
        return texte;
    const QByteArray octets = texte.toUtf8();
    qsizetype fin = std::min(octets.size(), OCTETS_MAX);
    while (fin < octets.size() && (octets[fin] & 0xC0) == 0x80)
        --fin;
    return QString::fromUtf8(octets.first(fin));
}
