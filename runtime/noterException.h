#pragma once

#include <QString>

// Writes what nobody expected to the program's log, whatever its channels are; an equal text at most once a minute.
void noterException(const QString &texte);
