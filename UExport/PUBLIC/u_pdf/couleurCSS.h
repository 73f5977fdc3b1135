#pragma once

#include <QColor>

// What a browser makes of a colour's text: a name, "#fc0" with or without opacity, or a function such as
// "rgb(255 204 0 / 50%)". Invalid for what it would refuse, and for colours that depend on their surroundings.
QColor couleurCSS(const QString &texte);
