#pragma once

#include <QList>
#include <QString>

// The periods that a chart over time can show: their name and their months, -1 for all.
QList<std::pair<QString, int>> periodes();
