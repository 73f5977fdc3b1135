#pragma once

#include <QString>

#include <algorithm>

// Digits, with at most a minus sign before them.
inline bool estEntier(QStringView texte)
{
    if (texte.startsWith(u'-'))
        texte = texte.mid(1);
    return !texte.isEmpty() && std::all_of(texte.begin(), texte.end(), [](QChar c) { return c >= '0' && c <= '9'; });
}
