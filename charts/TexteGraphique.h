#pragma once

#include <QFont>
#include <QFontMetricsF>
#include <QSizeF>
#include <QString>

// The one font of all charts, and the room that texts need in it.

QFont policeGraphique();
const QFontMetricsF &mesuresGraphique();
// A text may have several lines.
double largeurTexte(const QString &texte);
QSizeF tailleTexte(const QString &texte);
// Every kind of line break as "\n".
QString enLignes(QString texte);
